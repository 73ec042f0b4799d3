import { showSheet } from '#kit/stack/showSheet.ts'
import type { GroupSource } from '../OpenGroup.ts'
import { AttachSheet } from './AttachSheet.tsx'
import type { GroupFiles, Source } from './GroupFiles.ts'

/** undefined: he changed his mind. */
export const askSource = (files: GroupFiles): Promise<Source | GroupSource | undefined> =>
  showSheet<Source | GroupSource>((close) => <AttachSheet files={files} onPick={close} />)
