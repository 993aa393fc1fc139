import { isPoneAvailable } from '@/utils'

export interface Person {
  phone: string
  name: string
  post: string
}

/** What the user must still mend; the post has rules of its own. */
export const wrongPerson = ({ phone, name }: Person) =>
  (!phone && '请输入手机号') || (!isPoneAvailable(phone) && '请正确填写手机号') || (!name && '请填入真实姓名')
export const wrongPost = (post: string) => !post && '请填入岗位'
