import { type ComponentProps, useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { List } from './list.tsx'
import { SwipeAway } from './swipe-away.tsx'

const nothing = () => {}
const drawRow = (row: string) => <p style={{ padding: 16 }}>{row}</p>

const ShortList = (props: Partial<ComponentProps<typeof List<string>>> & { label: string }) => (
  <div style={{ display: 'grid', height: 240, border: 'solid var(--grey-300)', borderWidth: '1px 0' }}>
    <List rows={['Chloe', 'Mira']} rowKey={String} {...props}>
      {props.children ?? drawRow}
    </List>
  </div>
)

function Notifications() {
  const [rows, setRows] = useState(['Chloe is available', 'Mira has answered', 'Your offer ends today'])
  return (
    <ShortList label="Rows to swipe" rows={rows}>
      {(row) => (
        <SwipeAway action="Delete" onGone={() => setRows((rows) => rows.filter((other) => other !== row))}>
          <p style={{ padding: 16 }}>{row}</p>
        </SwipeAway>
      )}
    </ShortList>
  )
}

export default function ListStates() {
  return (
    <States>
      <State name="More is loading" isFull>
        <ShortList label="Loading" more={{ load: nothing, isLoading: true }} />
      </State>
      <State name="More at a tap" isFull>
        <ShortList label="More at a tap" more={{ load: nothing, button: 'Show More Advisors' }} />
      </State>
      <State name="Loading more has failed" isFull>
        <ShortList label="Failed" more={{ load: nothing, hasFailed: true }} />
      </State>
      <State name="Empty, yet it can be refreshed" isFull>
        <ShortList
          label="Empty"
          rows={[]}
          empty={<EmptyResultsView title="You’re All Caught Up" message="Check back later." />}
          onRefresh={nothing}
        />
      </State>
      <State name="Rows to swipe away" isFull>
        <Notifications />
      </State>
    </States>
  )
}
