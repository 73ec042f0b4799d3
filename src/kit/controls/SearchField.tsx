import { type CSSProperties, type Ref, useRef, useState } from 'react'
import { CloseIcon, SearchIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './SearchField.module.css'

interface SearchFieldProps {
  hint: string
  /** Given by a caller who keeps the text himself; else the field keeps it. */
  value?: string | undefined
  /** Gets the whole text after each change, and "" when it is cleared. */
  onChange?: ((text: string) => void) | undefined
  clearLabel?: string | undefined
  /** In place of typing on, once it is cleared. */
  onClear?: (() => void) | undefined
  autoFocus?: boolean
  look?: 'v2' | 'inbox' | 'bv'
  testId?: string | undefined
  ref?: Ref<HTMLInputElement>
}

export function SearchField({
  hint,
  value,
  onChange,
  clearLabel,
  onClear,
  autoFocus,
  look = 'v2',
  testId,
  ref,
}: SearchFieldProps) {
  const t = useTexts(commonTexts)
  const box = useRef<HTMLLabelElement>(null)
  const [own, setOwn] = useState('')
  const text = value ?? own
  const change = (next: string) => {
    setOwn(next)
    onChange?.(next)
  }
  const clear = () => {
    change('')
    if (onClear) return onClear()
    // The button that was tapped goes; the typing goes on.
    box.current?.querySelector('input')?.focus()
  }
  return (
    <label ref={box} className={`${styles.box} ${styles[look]}`} data-look={look === 'bv' ? 'bv' : 'v2'}>
      <SearchIcon className={styles.lens} />
      <input
        ref={ref}
        className={styles.input}
        data-testid={testId}
        // biome-ignore lint/a11y/noAutofocus: only where the screen was opened to search
        autoFocus={autoFocus}
        inputMode="search"
        enterKeyHint="search"
        autoComplete="off"
        aria-label={hint}
        placeholder={hint}
        style={{ '--hint-length': hint.length } as CSSProperties}
        value={text}
        onChange={(event) => change(event.target.value)}
        // The list below follows each letter: the keyboard's "search" only has to make room for it.
        onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
      />
      {text && (
        <button type="button" className={styles.clear} aria-label={clearLabel ?? t.clearSearch} onClick={clear}>
          <CloseIcon />
        </button>
      )}
    </label>
  )
}

type Wrapped = Omit<SearchFieldProps, 'look'>

/** The lists of the newer screens. */
export const V2SearchField = (props: Wrapped) => <SearchField {...props} look="v2" />

/** The inbox's own, on white. */
export const InboxSearch = (props: Wrapped) => <SearchField {...props} look="inbox" />

/** The chat-first screens' field. */
export const BvSearchField = (props: Wrapped) => <SearchField clearLabel="khoj mitao" {...props} look="bv" />
