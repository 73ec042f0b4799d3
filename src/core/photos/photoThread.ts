/*
 * Answers calls to the worker with the jobs in `photoJobs`.
 */
import { answerCalls } from '#platform/workers/answerCalls.ts'
import { photoJobs } from './photoJobs.ts'

answerCalls(photoJobs)
