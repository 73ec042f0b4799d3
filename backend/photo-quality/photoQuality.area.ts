import { done, fieldsOf, refuse } from '../answers.ts'
import { area } from '../area.ts'

const FINE = {
  advisory: false,
  severe: false,
  score: 92,
  issues: [],
  sidecar_available: true,
  blur: 180,
  brightness: 130,
}

class PhotoChecks {
  readonly ordered: object[] = []
}

export default area((api, world) => {
  const checks = world.get(PhotoChecks)

  for (const path of ['/api/sales/smart-sale/preflight/quality-check', '/api/inventory/quality-check']) {
    api.post(path, async (c) => {
      world.who(c)
      const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
      if (!(form.get('file') instanceof Blob)) refuse(400, 'file is missing')
      return c.json({ ...FINE, ...checks.ordered.shift() })
    })
  }

  /**
   * `{ answers: [{ advisory: true, severe: true, score: 12, issues: ["blur"] }, …] }`: what the next photos are told;
   * what an answer leaves out is as for a fine one.
   */
  api.post('/standin/photo-quality', async (c) => {
    const { answers } = await fieldsOf(c)
    if (!Array.isArray(answers)) refuse(400, 'answers is no list')
    checks.ordered.push(...answers)
    return done({})
  })
})
