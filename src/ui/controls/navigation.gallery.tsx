import mail from '@material-symbols/svg-400/rounded/mail.svg?raw'
import notifications from '@material-symbols/svg-400/rounded/notifications.svg?raw'
import warning from '@material-symbols/svg-400/rounded/warning.svg?raw'
import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { AccountMenuRow } from './account-menu-row.tsx'
import { PageDots } from './page-dots.tsx'
import { Tabs } from './tabs.tsx'

const folders = ['Inbox', 'Sent', 'Archive']

export default function NavigationStates() {
  const [folder, setFolder] = useState(0)
  const [type, setType] = useState(0)
  const [page, setPage] = useState(1)
  return (
    <States>
      <State name="Menu rows" isFull>
        <div>
          <AccountMenuRow title="Notifications" icon={notifications} badgeCount={3} onTap={() => {}} />
          <AccountMenuRow title="Messages" icon={mail} badgeCount={150} onTap={() => {}} />
          <AccountMenuRow
            title="Payment Methods"
            subtitle="Add a payment method"
            icon={mail}
            warningIcon={warning}
            onTap={() => {}}
          />
        </div>
      </State>
      <State name="Tabs whose content slides" isFull>
        <Tabs label="Folders" tabs={folders} selected={folder} onSelect={setFolder}>
          {(tab) => <p style={{ padding: 16, background: 'var(--surface-mint)' }}>{folders[tab]}</p>}
        </Tabs>
      </State>
      <State name="Tabs over one content" isFull>
        <Tabs label="Conversation type" tabs={['Any', 'Call', 'Chat']} selected={type} onSelect={setType} isStill>
          {(tab) => <p style={{ padding: 16 }}>{['All advisors', 'Those who call', 'Those who chat'][tab]}</p>}
        </Tabs>
      </State>
      <State name="Tabs while their content loads" isFull>
        <Tabs label="Loading" tabs={['Any', 'Call', 'Chat']} selected={0} onSelect={() => {}} isStill isDisabled>
          {() => null}
        </Tabs>
      </State>
      <State name="Page dots: to read, to tap, stretched" isFull>
        <PageDots count={5} current={page} />
        <PageDots count={3} current={page} onSelect={setPage} />
        <PageDots count={3} current={page} isStretched />
      </State>
    </States>
  )
}
