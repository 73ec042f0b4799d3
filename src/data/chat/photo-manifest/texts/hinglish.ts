// The shops know these words in Hindi letters only.
export { default } from './hi.ts'
