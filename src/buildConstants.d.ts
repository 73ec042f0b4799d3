declare const __APP_VERSION__: string
declare const __APP_BUILD__: string
/** Empty: the server is where the app came from. */
declare const __SERVER_URL__: string
