export const isPdfPath = (path: string): boolean => path.toLowerCase().endsWith('.pdf')

/** Some phones and apps name no type, or a wrong one. */
export const isPdf = ({ mime, name }: { readonly mime: string; readonly name: string }): boolean =>
  mime.toLowerCase() === 'application/pdf' || isPdfPath(name)
