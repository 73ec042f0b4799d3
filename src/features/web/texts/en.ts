/**
 * English words for a web page that loads or is unavailable.
 */
export default {
  'sdui.web.loading': 'Opening the page…',
  'sdui.web.not_available': "This page isn't available right now.",
}
