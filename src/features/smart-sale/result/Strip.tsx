export { Strip, type StripTone } from '#kit/layout/Strip.tsx'
