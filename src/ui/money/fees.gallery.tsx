import { Discount, Fee, Fees } from '#data/models/funds.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { DiscountedFeeList, FeeRow, FeeWarningLine, TotalChargedView } from './fees.tsx'

const description = 'Keeps the marketplace safe and its support awake.'
const fee = new Fee({ name: 'Session Fee', amount: 0.99, description })
const fees = new Fees({ charges: [fee], legal: 'Session Fee' })
const cheaper = (reason: string, amount: number) =>
  new Fee({
    name: 'Session Fee',
    amount,
    description,
    discount: new Discount({ originalAmount: 0.99, reason, displayText: `Lower, because you are in "${reason}"` }),
  })

export default () => (
  <States>
    <State name="Total">
      <TotalChargedView fees={fees} total={25.99} />
    </State>
    <State name="Total, being asked for">
      <TotalChargedView fees={fees} total={0} isLoading />
    </State>
    <State name="Of a session">
      <FeeRow fee={fee} />
    </State>
    {['discover', 'awaken', 'clarity', 'transcend', 'another'].map((tier) => (
      <State key={tier} name={`Discount for ${tier}`}>
        <DiscountedFeeList fees={[cheaper(tier, 0.49)]} />
      </State>
    ))}
    <State name="Warning">
      <FeeWarningLine>The minutes are an estimate: the advisor’s price may change.</FeeWarningLine>
    </State>
  </States>
)
