import sendIcon from '@material-symbols/svg-400/rounded/send-fill.svg?raw'
import { type KeyboardEvent, useRef, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { useOccludedArea } from '#ui/fields/occluded-area.tsx'
import { useGrowth } from '#ui/fields/use-growth.ts'
import { hasScreenKeyboard } from '#ui/touch/keyboard.ts'
import { CorrectionSuggestion } from '../correction/correction-suggestion.tsx'
import type { ChatSessionController } from './chat-session-controller.ts'
import style from './message-composer.module.css'

interface Props {
  controller: ChatSessionController
  advisorName: string
}

/** Where the customer writes. Typing draws nothing else again. */
export function MessageComposer({ controller, advisorName }: Props) {
  const { isLoading, initialScript } = useScreenState(controller, ({ isLoading, initialScript }) => ({
    isLoading,
    initialScript,
  }))
  /** Until the customer writes something, what is proposed stands there, whenever it comes. */
  const [typed, setTyped] = useState<string | null>(null)
  const text = typed ?? initialScript ?? ''
  const field = useRef<HTMLTextAreaElement>(null)
  useOccludedArea(field)
  useGrowth(field)

  const isReady = text.trim() !== '' && !isLoading
  const send = () => {
    if (!isReady) return
    controller.add({ type: 'sendMessage', text })
    setTyped('')
  }
  const replace = (corrected: string) => {
    setTyped(corrected)
    field.current!.focus()
  }
  const press = (event: KeyboardEvent) => {
    // On a phone it begins a new line, as everywhere there.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing || hasScreenKeyboard()) return
    event.preventDefault()
    send()
  }

  return (
    <div className={style.composer}>
      <CorrectionSuggestion text={typed ?? ''} onReplace={replace} />
      <label className={style.field}>
        <textarea
          ref={field}
          rows={1}
          aria-label={`Message ${advisorName}`}
          placeholder={`Message ${advisorName}`}
          readOnly={isLoading}
          value={text}
          onClick={() => controller.add({ type: 'resetInactivity' })}
          onChange={({ target }) => {
            setTyped(target.value)
            controller.add({ type: 'messageTextChanged', text: target.value })
          }}
          onKeyDown={press}
        />
      </label>
      <IconButton
        icon={sendIcon}
        label="Send"
        className={style.send}
        disabled={!isReady}
        // The keyboard stays where it is.
        onPointerDown={(event) => event.preventDefault()}
        onClick={send}
      />
    </div>
  )
}
