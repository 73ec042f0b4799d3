/*
 * Lets the user pick a tag line from a sheet and stores the choice. The provider gives the present
 * line, the sheet shows the options with that one marked, and a tap closes the sheet with the text
 * of the option. That text is all that comes back, and it goes straight to the provider.
 */
import type { CSSProperties } from 'react'
import type { App } from '#core/App.ts'
import { TagLineProvider } from '#core/preferences/TagLineProvider.ts'
import { TagLineConstants } from '#core/preferences/tagLines.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import styles from './profile.module.css'

/** It counts from the tap on, whether or not the server can be reached. */
export async function pickTagLine(app: App): Promise<void> {
  const lines = app.get(TagLineProvider)
  // Looked up once, before the sheet opens. The mark compares objects, not texts, so it shows only
  // if infoFor returns the very entry that stands in the options.
  const current = TagLineConstants.infoFor(lines.tagLine)
  const chosen = await showSheet<string>(
    (close) => (
      <>
        <SheetHead title="Choose Your Tag Line">
          <p className={styles.explained}>Pick a greeting that feels like you</p>
        </SheetHead>
        <div className={styles.options}>
          {TagLineConstants.options.map((option, at) => (
            <Tap
              key={option.text}
              className={styles.option}
              style={{ '--tone': option.color, '--fill': option.backgroundColor } as CSSProperties}
              aria-pressed={option === current}
              testId={`tagline-${at}`}
              onTap={() => close(option.text)}
            >
              <i aria-hidden="true">{option.emoji}</i>
              <span>{option.text}</span>
              {option === current && <CheckIcon width={22} height={22} aria-hidden="true" />}
            </Tap>
          ))}
        </div>
      </>
    ),
    { look: 'older', heights: [0.7, 0.9], testId: 'taglines' },
  )
  // A sheet closed without a choice changes nothing. The saving isn't awaited, so the function
  // ends before it is through.
  if (chosen) void lines.setTagLine(chosen)
}
