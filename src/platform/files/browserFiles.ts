/*
 * Keeps files under slash-separated paths in the origin's private storage, all below one root
 * folder. Each call walks down from that root again, so no folder handle is kept between calls.
 * Writing makes the folders it lacks; reading, listing and deleting make none, and pass through
 * `ifThere`, which turns a missing entry into undefined.
 */
import type { FileEntry, Files } from './Files.ts'

const ROOT = 'files'

/**
 * The browser's own file system. Closing swaps the whole content in; until then a new file is an empty one, and stays
 * so when the phone dies meanwhile. That is why an empty file counts as none.
 */
export function browserFiles(): Files {
  const folderOf = async (parts: readonly string[], create: boolean) => {
    let folder = await navigator.storage.getDirectory()
    for (const part of [ROOT, ...parts]) folder = await folder.getDirectoryHandle(part, { create })
    return folder
  }
  const place = async (path: string, create = false) => {
    // 'tests/photos/1.jpg' gives the folders 'tests' and 'photos' and the name '1.jpg'; a path
    // without a slash lies directly in the root folder.
    const parts = path.split('/')
    const name = parts.pop()!
    return { folder: await folderOf(parts, create), name }
  }
  return {
    write: async (path, content) => {
      const { folder, name } = await place(path, true)
      const writing = await (await folder.getFileHandle(name, { create: true })).createWritable()
      try {
        await writing.write(content)
        await writing.close()
      } catch (error) {
        // Drops what was written so far. A failure of the abort itself is swallowed, so that the
        // caller gets the first error.
        await writing.abort().catch(() => {})
        throw error
      }
    },
    read: (path) =>
      ifThere(async () => {
        const { folder, name } = await place(path)
        const file = await (await folder.getFileHandle(name)).getFile()
        return file.size ? file : undefined
      }),
    list: async (path = '') => {
      const folder = await ifThere(() => folderOf(path ? path.split('/') : [], false))
      // An empty path stays an empty prefix, so listed paths never start with a slash.
      return folder ? listFolder(folder, path && `${path}/`) : []
    },
    delete: async (path) => {
      await ifThere(async () => {
        const { folder, name } = await place(path)
        await folder.removeEntry(name)
      })
    },
  }
}

async function ifThere<T>(step: () => Promise<T>): Promise<T | undefined> {
  try {
    return await step()
  } catch (error) {
    // Only a missing entry becomes undefined; other failures still reach the caller.
    if (error instanceof DOMException && error.name === 'NotFoundError') return undefined
    throw error
  }
}

async function listFolder(folder: FileSystemDirectoryHandle, before: string): Promise<FileEntry[]> {
  const found = []
  for await (const handle of folder.values()) found.push(handle)
  const entries = await Promise.all(
    found.map(async (handle): Promise<FileEntry[]> => {
      const path = before + handle.name
      if (handle.kind === 'directory') return listFolder(handle as FileSystemDirectoryHandle, `${path}/`)
      // A file may be deleted between the walk and this call; it is then left out, like an empty
      // one.
      const file = await ifThere(() => (handle as FileSystemFileHandle).getFile())
      return file?.size ? [{ path, size: file.size, changedAt: file.lastModified }] : []
    }),
  )
  return entries.flat()
}
