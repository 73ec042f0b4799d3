import { done } from '../answers.ts'
import { area } from '../area.ts'

export default area((api) => {
  api.get('/api/app/version-check', () =>
    done({
      min_version: '2.0.0',
      latest_version: '2.2.83',
      force_update: false,
      update_available: false,
      maintenance_mode: false,
      release_notes: null,
      maintenance_message: null,
      store_url: '',
    }),
  )
})
