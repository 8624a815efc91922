import configuration from '../config/app_config_production.json' with { type: 'json' }

/** What the marketplace and the outside services agreed on with the app. */
export const agreed = {
  signingSecret: configuration.network.hmacSecret,
  messagingKey: configuration.iterable.apiKey,
  completionsKey: configuration.aiConfig.apiKey,
  horoscopeAccount: configuration.services.horoscopeAccount,
  identityClient: { id: configuration.signup.clientId, redirectPath: configuration.signup.redirectUrl },
  /** The orders that listings can be asked for in. */
  sortOptions: configuration.sortOptions,
}
