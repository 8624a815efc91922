import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { PaymentPlugins } from '#core/platform/index.ts'

/** How the scanner reads. It takes texts only. */
const options = {
  scanExpiryDate: 'true',
  scanCardHolderName: 'true',
  initialScansToDrop: '1',
  validCardsToScanBeforeFinishingScan: '5',
  cardHolderNameBlackListedWords: '',
  considerPastDatesInExpiryDateScan: 'false',
  maxCardHolderNameLength: '26',
  enableLuhnCheck: 'true',
  cardScannerTimeOut: '0',
  enableDebugLogs: 'false',
  possibleCardHolderNamePositions: 'aboveCardNumber',
}

/** Reads a card with the phone's camera. */
export class CardScanner {
  constructor(
    private readonly plugins: Pick<PaymentPlugins, 'cardScanner' | 'hasCardScanner'>,
    private readonly logger: AppLogger,
  ) {}

  isThere = () => this.plugins.hasCardScanner().catch(() => false)

  /** Nothing when the customer turns back, or when the camera can't. */
  async scan() {
    try {
      const { card } = await this.plugins.cardScanner.scan_card(options)
      this.logger.info(card ? 'A card was read.' : 'No card was read.')
      return card
    } catch (error) {
      this.logger.error(`The card scanner has failed: ${error}`)
    }
  }
}

export const cardScanner = new Token<CardScanner>('CardScanner')
