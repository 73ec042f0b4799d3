import { area } from '../area.ts'

/** What a web page inside the app has sent, told back to it. */
export default area((api, world) => {
  api.post('/api/demo/web-upload', async (c) => {
    world.who(c)
    const form = [...(await c.req.formData())]
    return Response.json({
      fields: Object.fromEntries(form.filter(([, value]) => typeof value === 'string')),
      files: form.flatMap(([field, file]) =>
        file instanceof File ? [{ field, name: file.name, size: file.size }] : [],
      ),
    })
  })
})
