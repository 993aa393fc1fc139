// The web application in which partners file their projects, with or without the app around it.
import { fields, fileReport } from '../customers/projectReports'
import { reports } from '../server'

/**
 * Each entry of fields gives name, label and optionally an input type, with text as the default.
 * All these inputs are required; only the memo in the page is not.
 */
const field = ([name, label, type = 'text']: readonly string[]) =>
  `<label>${label}<input name="${name}" type="${type}" required></label>`

/**
 * The page is put together once, when the module loads. Its script fills applyAgentName,
 * applyUserName and applyMobile, so fields must contain these names, or the script stops before it
 * sets onsubmit. Account details come from the query behind the hash, and without them the inputs
 * start empty. A reply with a code other than 0 shows err; success tells the surrounding app to go
 * back, or replaces the form when there is none.
 */
const page = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>项目报备申请</title>
<style>
  body { margin: 0; padding: 12px; background: #f5f5f5; color: #333;
    font: 15px/1.5 -apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif }
  form { padding: 4px 16px 16px; border-radius: 10px; background: #fff }
  label { display: block; padding: 12px 0 4px }
  input, textarea { display: block; box-sizing: border-box; width: 100%; min-height: 44px; margin-top: 6px;
    padding: 8px 12px; border: 1px solid #ddd; border-radius: 8px; background: #fff; font: inherit }
  button { width: 100%; height: 44px; margin-top: 20px; border: 0; border-radius: 22px; background: #f5a62d; font: inherit }
  p { color: #b81f09; text-align: center }
</style>
<form>
  ${fields.map(field).join('\n  ')}
  <label>备注<textarea name="memo" rows="3"></textarea></label>
  <p role="alert"></p>
  <button>提交申请</button>
</form>
<script>
  const form = document.querySelector('form')
  const query = new URLSearchParams(location.hash.split('?')[1])
  const { userId, agentName, name, mobile } = JSON.parse(query.get('accountInfo') || '{}')
  form.applyAgentName.value = agentName || ''
  form.applyUserName.value = name || ''
  form.applyMobile.value = mobile || ''
  form.onsubmit = async event => {
    event.preventDefault()
    const body = JSON.stringify({ ...Object.fromEntries(new FormData(form)), userId })
    const reply = await fetch('submit', { method: 'POST', body, headers: { 'Content-Type': 'application/json' } })
    const { code, err } = await reply.json()
    if (code) return void (document.querySelector('p').textContent = err)
    if (query.get('source') === 'app') parent.postMessage([{ type: 'navBack', text: '提交成功' }], '*')
    else form.replaceChildren('提交成功')
  }
</script>`

// The closing slash matters: the page's script posts to the relative address submit, which only
// resolves to the route below from inside this folder.
reports.app.get('/districtReport/', c => c.html(page))
reports.post('/districtReport/submit', fileReport, { open: true })
