import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { Listing } from '#data/models/listing.ts'

/** Reminds the customer of the question that they have answered the questionnaire with. */
export class PopularQuestionController extends ScreenController<{ type: 'load' }, Listing> {
  constructor(accounts: UserAccounts, user: StoredUser, listing: Listing) {
    super(listing)
    this.handle({
      load: async (_, emit) => {
        try {
          const recent = await accounts.fetchRecentBestMatch(await user.getStoredUserId())
          if (!recent?.data) return
          emit(this.state.with({ bestMatchQuestion: recent.answerTo('popularquestions')?.answer ?? null }))
        } catch (error) {
          // The call comes without it too.
          reportFault(error)
        }
      },
    })
  }
}

export const popularQuestionController = new Token<PopularQuestionController, [listing: Listing]>(
  'PopularQuestionController',
)
