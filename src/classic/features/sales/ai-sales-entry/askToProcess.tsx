/*
 * Shows the number of photos and the sale they are for as tags in a sheet, and waits for a choice.
 * The promise gives true for the process button and false for cancel. Its type also allows
 * undefined, so a caller should go on only when it gets true.
 */
import { saleWords } from '#classic/kit/sales/saleWords.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { AiEntryInput } from './AiEntryState.ts'
import { aiEntryTexts } from './texts/index.ts'

/** The last look at what the photos are for, before they are read. */
export function askToProcess(app: App, input: AiEntryInput, photos: number): Promise<boolean | undefined> {
  const words = app.get(Bhasha)
  const t = words.of(aiEntryTexts)
  // saleWords reads the day as day, while the input calls it date. Each word is also the key of
  // its tag, so no two may be alike.
  return showSheet<boolean>((close) => (
    <div className={shared.stack12}>
      <SheetHead title={t.process} />
      <p className={shared.chips8}>
        {[t.photos(photos), ...saleWords(app, { ...input, day: input.date }, 'dd MMM')].map((word) => (
          <Tag key={word} label={word} />
        ))}
      </p>
      <CustomButton label={t.process} testId="ai-entry-process" onTap={() => close(true)} />
      <CustomButton kind="outlined" label={words.of(commonTexts).cancel} onTap={() => close(false)} />
    </div>
  ))
}
