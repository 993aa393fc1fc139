// Widgets of the kit that open over their page: the user's "back" closes them.
import { defineComponent, h, mergeProps, ref, type Component } from 'vue'
import { useBackCloses } from '@/framework/page'

/** For a widget with v-model:show. */
export const overPage = <Widget extends Component>(widget: Widget) =>
  defineComponent({
    inheritAttrs: false,
    props: { show: Boolean },
    emits: ['update:show'],
    setup(props, { attrs, slots, emit }) {
      const tell = (show: boolean) => emit('update:show', show)
      useBackCloses(
        () => props.show,
        () => tell(false),
      )
      return () => h(widget, { ...attrs, show: props.show, 'onUpdate:show': tell }, slots)
    },
  }) as unknown as Widget

interface Opened {
  toggle(show: boolean): void
}

/** For a widget that opens and closes by itself. */
export const selfOpened = <Widget extends Component>(widget: Widget) =>
  defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const item = ref<Opened>()
      const open = ref(false)
      useBackCloses(
        () => open.value,
        () => item.value?.toggle(false),
      )
      const life = { ref: item, onOpen: () => (open.value = true), onClose: () => (open.value = false) }
      return () => h(widget, mergeProps(attrs, life), slots)
    },
  }) as unknown as Widget
