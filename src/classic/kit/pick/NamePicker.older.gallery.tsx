/*
 * A page for trying `NameMasterPicker` by hand in three surroundings: at the top of a page, inside
 * a dialog, and below a tall gap, where the list has less room under the field. Each `Row` is its
 * own owner of the picker, holding the text and the brand it is linked to, and prints which of the
 * two applies.
 */
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { type MasterBrand, masterNameOf } from '#data/stock/brands/searchMasterBrands.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { NameMasterPicker } from './NameMasterPicker.tsx'

/** As on a sheet of the first stock: one row of its own, one in a dialog, one far below. */
export default function NamePickerGallery() {
  return (
    <main data-look="older" style={{ display: 'grid', gap: 16, padding: 16 }}>
      <Row size="750ML" testId="name-picker" />
      <CustomButton
        label="In a dialog"
        testId="name-picker-dialog"
        onTap={() =>
          pageStack.push({
            as: 'dialog',
            content: () => (
              <DialogFrame title="Brand name">
                <Row testId="name-picker-inside" />
              </DialogFrame>
            ),
          })
        }
      />
      <div style={{ height: 420 }} />
      <Row testId="name-picker-low" />
    </main>
  )
}

/**
 * The least an owner has to do: keep the text and the link in step in both callbacks.
 */
function Row({ size, testId }: { size?: string; testId: string }) {
  const [name, type] = useState('')
  const [brand, link] = useState<MasterBrand>()
  return (
    <div data-testid={`${testId}-row`}>
      <NameMasterPicker
        label="Brand name"
        value={name}
        size={size}
        isLinked={brand !== undefined}
        testId={testId}
        onTyped={(text) => {
          type(text)
          // Typed text no longer stands for the picked brand, even if it reads the same.
          link(undefined)
        }}
        onPicked={(picked) => {
          // Picking doesn't call `onTyped`, so the owner has to put the name into the field
          // itself.
          type(masterNameOf(picked))
          link(picked)
        }}
      />
      {brand ? `From the catalog: ${brand.size}` : 'Custom item'}
    </div>
  )
}
