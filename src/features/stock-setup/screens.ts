export { askNextAfterStock } from './askNextAfterStock.tsx'
