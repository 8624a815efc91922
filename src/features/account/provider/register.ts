import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { phone } from '#core/platform/index.ts'
import { appConfig, serviceSettings } from '#data/configuration.ts'
import { authRepository } from '../arrival/auth-repository.ts'
import { registerArrival } from '../arrival/register.ts'
import { IdentityProviderClient } from './identity-provider-client.ts'
import { nativeProviderPage } from './native-provider-page.ts'
import { browserProviderPage } from './provider-page.ts'
import { SocialSignInService, socialSignInService } from './social-sign-in-service.ts'

export function registerProviderSignIn(services: ServiceLocator) {
  services.load(registerArrival)
  services.lazySingleton(socialSignInService, () => {
    const { signup } = services.get(appConfig)
    const { identityDomain } = services.get(serviceSettings)
    const page = phone.name === 'unknown' ? browserProviderPage : nativeProviderPage(phone)
    return new SocialSignInService(
      new IdentityProviderClient(signup, identityDomain, page),
      services.get(authRepository),
      services.get(appLogger),
    )
  })
}
