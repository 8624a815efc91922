/** What is asked of the marketplace's GraphQL interface, whose spelling it is. */
export const makeConversationRequest =
  'mutation MakeCoversationRequest( $conversationRequest:MakeAdvisorConversationRequest!){requestAdvisorConversation(request:$conversationRequest){id queuePosition requestedAt expiresAt requestedBy{ id userName}requestedFor{id userName}forConversationType estimatedWaitTime onListing{id title}status}}'

export const waitListInformation =
  'query WaitListInformation($listingToWaitFor:ID!){listing(id:$listingToWaitFor){ advisor{id userName availability{ callAvailability{  type acceptingAppointments selectedAsOf isSelected}  chatAvailability}  conversateWaitList{   awaiting estimatedWaitTime}}}   currentUser{profile   {notifications  {viaSms{     enabled}}}   advisorConversationRequests{  edgesLength edges{   node{  id queuePosition requestedAt expiresAt requestedBy{ id userName}requestedFor{id userName} forConversationType estimatedWaitTime onListing{id title}status}}}}}'

export const arrangedConversations = `
  query ArrangedConversations {
    currentUser {
      advisorConversationRequests {
        edgesLength
        edges {
          node {
            __typename
            ...requestDetails
            onListing { __typename ...consumerListingDetails id }
            estimatedWaitTime
            requestedFor {
              id
              availability { callAvailability { type isSelected selectedAsOf } chatAvailability }
            }
          }
        }
      }
    }
  }
  fragment requestDetails on AdvisorConversationRequest { id status expiresAt queuePosition forConversationType }
  fragment listingDetails on Listing {
    pricePerMinute { amount }
    category { name }
    advisor { id userName }
    numberOfRatings
    averageRating
  }
  fragment consumerListingDetails on Listing { __typename ...listingDetails picture { default { uri } } }
`

export const cancelRequest = `
  mutation CancelAdvisorConversationRequest($requestId: ID!) {
    cancelAdvisorConversationRequest(id: $requestId)
  }
`

export const extendWaitTime = `
  mutation ExtendAdvisorConversationRequestWaitTimeFromNow($extendBy: Duration!, $requestId: ID!) {
    extendAdvisorConversationRequestWaitTimeFromNow(extendBy: $extendBy, id: $requestId) { status }
  }
`
