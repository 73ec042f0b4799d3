import { Button, CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { AiEntryInput } from './AiEntryState.ts'
import styles from './aiEntry.module.css'
import { saleWords } from './saleWords.ts'

/** The last look at what the photos are for, before they are read. */
export const askToProcess = (input: AiEntryInput, photos: number): Promise<boolean | undefined> =>
  showSheet<boolean>(
    (close) => (
      <div className={styles.ask}>
        <SheetHead title="Process with AI" />
        <p className={styles.chips}>
          {[`${photos} image${photos > 1 ? 's' : ''}`, ...saleWords({ ...input, day: input.date }, 'dd MMM')].map(
            (word) => (
              <Tag key={word} label={word} />
            ),
          )}
        </p>
        <CustomButton label="Process with AI" testId="ai-entry-process" onTap={() => close(true)} />
        <Button look="older" kind="outlined" label="Cancel" onTap={() => close(false)} />
      </div>
    ),
    { look: 'older' },
  )
