export { daySourceReview } from './doors.ts'
