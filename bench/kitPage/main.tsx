import { createRoot } from 'react-dom/client'
import { Button } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { snack } from '#kit/stack/snack.ts'

// Only weighed: what every page with a button, a field, a sheet and a notice loads.
createRoot(document.body).render(
  <PageStackView path="/">
    <Field label="Name" value="" />
    <Button label="Open" onTap={() => showSheet(() => 'A sheet')} />
    <Button label="Tell" onTap={() => snack('A notice')} />
  </PageStackView>,
)
