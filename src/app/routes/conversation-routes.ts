import { needed, optional, type RouteTable } from '#core/navigation/index.ts'
import type { ChatPayload, PastChatsArgs, TranscriptArgs } from '#data/chat-payload.ts'
import type {
  ArrangeConversationArgs,
  ConfirmConversationArgs,
  PreArrangeConversationArgs,
  PreConversationArgs,
  SmsNotificationArgs,
} from '#data/conversation-args.ts'
import type { Listing } from '#data/models/listing.ts'
import type { ListingSort } from '#data/models/listing-filters.ts'
import type { AdvisorDetailAnalytics } from '#data/video-analytics.ts'
import type { LiveChat } from '#features/chat/live-chat.ts'
import { forCustomers } from './for-customers.tsx'

/** An advisor's profile, and the way to a chat or a call and back to its transcript. */
export const conversationRoutes = {
  advisorDetail: {
    path: '/advisorDetail',
    extra: needed<{
      keyListing: Listing
      keySortedBy?: ListingSort
      keyCallWebtrackId?: string
      keyChatWebtrackId?: string
    }>(),
    load: () => import('#features/advisors/profile/advisor-detail-screen.tsx'),
  },
  VideoPlayerScreen: {
    path: '/VideoPlayerScreen',
    extra: needed<{ videoPlayerScreenVideoUrlKey: string; videoPlayerPropertiesKey: AdvisorDetailAnalytics }>(),
    load: () => import('#app/video/video-player-screen.tsx'),
  },

  preConversation: {
    path: '/preConversation',
    still: true,
    extra: needed<PreConversationArgs>(),
    load: forCustomers(() => import('#features/conversations/set-up/pre-conversation-screen.tsx')),
  },
  confirmConversation: {
    path: '/confirmConversation',
    still: true,
    extra: optional<ConfirmConversationArgs>(),
    homeAfterLink: true,
    load: forCustomers(() => import('#features/conversations/confirm/confirm-conversation-screen.tsx')),
  },
  chatConnect: {
    path: '/confirmConversation/chatConnect',
    still: true,
    extra: needed<ChatPayload>(),
    load: forCustomers(() => import('#features/chat/connect/chat-connect-screen.tsx')),
  },
  call: {
    path: '/confirmConversation/call',
    still: true,
    extra: needed<{ listing: Listing }>(),
    load: () => import('#features/conversations/call/call-waiting-screen.tsx'),
  },
  callNotConnected: {
    path: '/confirmConversation/callNotConnected',
    still: true,
    extra: needed<{ listing: Listing }>(),
    load: () => import('#features/conversations/call/call-not-connected-screen.tsx'),
  },
  chatNotConnected: {
    path: '/confirmConversation/chatNotConnected',
    isPrivate: true,
    still: true,
    extra: needed<{ listing: Listing; keyBoolIsCancelledChat?: boolean }>(),
    load: () => import('#features/chat/outcome/chat-not-connected-screen.tsx'),
  },

  chatConversation: {
    path: '/chatConversation',
    isPrivate: true,
    extra: needed<{ live: LiveChat } | { transcript: TranscriptArgs }>(),
    load: forCustomers(() => import('#features/chat/talk/chat-conversation-screen.tsx')),
  },
  chatTranscriptInfo: {
    path: '/chatConversation/chatTranscriptInfo',
    extra: needed<{ serviceRateAmount: number; chatTranscriptKey: TranscriptArgs }>(),
    load: forCustomers(() => import('#features/chat/past/chat-info-screen.tsx')),
  },
  chatTranscript: {
    path: '/chatTranscript',
    homeAfterLink: true,
    load: forCustomers(() => import('#features/chat/past/chat-transcripts-screen.tsx')),
  },
  chatTranscriptDetails: {
    path: '/chatTranscriptDetails',
    isPrivate: true,
    extra: needed<PastChatsArgs>(),
    load: forCustomers(() => import('#features/chat/past/advisor-transcripts-screen.tsx')),
  },

  preArrangeConversation: {
    path: '/preArrangeConversation',
    still: true,
    extra: needed<PreArrangeConversationArgs>(),
    load: forCustomers(() => import('#features/conversations/set-up/pre-arrange-conversation-screen.tsx')),
  },
  arrangeConversation: {
    path: '/arrangeConversation',
    extra: needed<ArrangeConversationArgs>(),
    load: forCustomers(() => import('#features/conversations/arrange/arrange-conversation-screen.tsx')),
  },
  smsNotification: {
    path: '/arrangeConversation/smsNotification',
    still: true,
    /** A reload loses it: then nobody waits for the answer any more. */
    extra: needed<SmsNotificationArgs>(),
    result: optional<boolean>(),
    load: forCustomers(() => import('#features/conversations/sms/sms-notification-screen.tsx')),
  },
  arrangeConversationList: {
    path: '/account/arrangeConversationList',
    load: forCustomers(() => import('#features/conversations/requests/arranged-conversations-screen.tsx')),
  },
} as const satisfies RouteTable
