declare const __APP_VERSION__: string
declare const __APP_BUILD__: string
/** "production", "staging" or "development". */
declare const __ENVIRONMENT__: string
/** Empty: the server is where the app came from. */
declare const __SERVER_URL__: string
/** The app's id in the phone's store. */
declare const __STORE_ID__: string
/** Where the maker keeps packages of the app, in small letters. */
declare const __DOWNLOAD_HOSTS__: readonly string[]
/** With which the maker signs the app's configuration: Ed25519, in Base64. */
declare const __CONFIG_KEYS__: readonly string[]
/** The settings of the phone service's web app, as JSON; empty when there is none. */
declare const __FIREBASE__: string
/** Where a user finds the app when its own link doesn't open. */
declare const __DOWNLOAD_PAGE__: string
/** Whose pages the app may show inside itself. */
declare const __WEB_HOSTS__: readonly string[]
/** Helps two phones in a call to find each other when the server names nobody. */
declare const __STUN_SERVER__: string
/** Where the server shows its reports on how it has read a day's pages. */
declare const __REPORT_HOST__: string
/** Shows a place on a map. */
declare const __MAP_HOST__: string
/** Where the support reads its mail. */
declare const __SUPPORT_MAIL__: string
