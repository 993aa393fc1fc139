import { ref } from 'vue'
import { onTitleButton, usePage } from '@/framework/page'

/** Whether what the page lists can be changed: the button in its title bar switches that. */
export function useEditButton() {
  const page = usePage()
  const editing = ref(false)
  onTitleButton(() => {
    // On some phones a tap on a button leaves the field that was typed in as it is: it has to hear that this was all.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
    editing.value = !editing.value
    page.setButton(editing.value ? { text: '保存', color: '#F5A935' } : { text: '编辑', color: '#333333' })
  })
  return editing
}
