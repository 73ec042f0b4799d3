// The desk writes its own words here in English or Hindi.
export { default } from './en.ts'
