import deleteIcon from '@material-symbols/svg-400/rounded/delete.svg?raw'
import selectIcon from '@material-symbols/svg-400/rounded/select_check_box.svg?raw'
import { useCallback, useEffect } from 'react'
import emptyTray from '#assets/pictures/empty-tray.svg'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { type Mail, MailboxType } from '#data/models/mail.ts'
import { Button } from '#ui/controls/button.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { Tabs } from '#ui/controls/tabs.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { deletionQuestion } from './deletion-question.ts'
import { MailRow, rowHeight } from './mail-row.tsx'
import { type MailboxController, mailboxController } from './mailbox-controller.ts'
import style from './mailbox-screen.module.css'
import { registerMail } from './register.ts'

services.load(registerMail)

const boxes = MailboxType.members

/** The customer's mail with advisors. */
export default function MailboxScreen() {
  const mailbox = services.get(mailboxController)
  const currentTab = useScreenState(mailbox, ({ currentTab }) => currentTab)
  const isDeletingMails = useScreenState(mailbox, ({ isDeletingMails }) => isDeletingMails)

  useEffect(() => mailbox.add({ type: 'opened' }), [mailbox])
  useReturn(() => mailbox.add({ type: 'catchUp' }))

  return (
    <TopBarPage title="Messages" actions={<MailboxAction mailbox={mailbox} />} hasLine={false}>
      <LoadingOverlay isLoading={isDeletingMails}>
        <Tabs
          label="Folders"
          tabs={['Inbox', 'Sent']}
          keepsContent
          selected={boxes.indexOf(currentTab)}
          onSelect={(tab) => mailbox.add({ type: 'changeTab', box: boxes[tab]! })}
        >
          {(tab) => <FolderView mailbox={mailbox} box={boxes[tab]!} />}
        </Tabs>
      </LoadingOverlay>
    </TopBarPage>
  )
}

/** Begins to choose mails, and then deletes those that were chosen. */
function MailboxAction({ mailbox }: { mailbox: MailboxController }) {
  const page = usePage()
  const { isEditMode, selectedMails, isEmpty } = useScreenState(mailbox, (state) => ({
    isEditMode: state.isEditMode,
    selectedMails: state.selectedMails,
    isEmpty: state[state.currentTab].mails.length === 0,
  }))
  const remove = async () => {
    const answer = await showMessageDialog(page, deletionQuestion(selectedMails.length))
    if (answer === 'confirm') mailbox.add({ type: 'deleteSelectedMails' })
  }
  return isEditMode ? (
    <IconButton icon={deleteIcon} label="Delete" disabled={selectedMails.length === 0} onClick={remove} />
  ) : (
    <IconButton
      icon={selectIcon}
      label="Select messages"
      disabled={isEmpty}
      onClick={() => mailbox.add({ type: 'setEditMode' })}
    />
  )
}

function FolderView({ mailbox, box }: { mailbox: MailboxController; box: MailboxType }) {
  const navigation = useNavigation()
  const folder = useScreenState(mailbox, (state) => state[box])
  const isEditMode = useScreenState(mailbox, (state) => state.isEditMode && state.currentTab === box)
  // Those that are loaded may all be deleted, while others are left.
  const isKnown = folder.mails.length > 0 || folder.totalItems === 0
  const refresh = () => mailbox.handled({ type: 'refresh', box })

  const open = useCallback(
    (mail: Mail) => {
      mailbox.add({ type: 'openMail', mail })
      void navigation.pushNamedRoute('mailDetail', { extra: { mailDetail: mail } })
    },
    [mailbox, navigation],
  )
  const drawRow = useCallback((mail: Mail) => <MailRow mail={mail} mailbox={mailbox} onOpen={open} />, [mailbox, open])

  return (
    <div className={style.folder}>
      {isEditMode && (
        <div className={style.editing}>
          <Button kind="outlined" onClick={() => mailbox.add({ type: 'cancelEditMode' })}>
            Cancel
          </Button>
          <Button onClick={() => mailbox.add({ type: 'selectAll' })}>Select All</Button>
        </div>
      )}
      <List
        label={box === 'inbox' ? 'Inbox' : 'Sent'}
        className={style.list}
        rows={folder.mails}
        rowKey={idOf}
        rowHeight={rowHeight}
        onRefresh={refresh}
        empty={
          isKnown ? (
            <EmptyFolder box={box} />
          ) : (
            <AwaitedResultsView hasFailed={folder.hasFailed} onRetry={() => void refresh()} />
          )
        }
        footer={folder.mails.length > 0 && !folder.hasMore && <div className={style.end} />}
        more={
          folder.hasMore
            ? {
                load: () => mailbox.add({ type: 'loadMore', box }),
                isLoading: folder.isLoadingMore,
                hasFailed: folder.hasLoadingMoreFailed,
              }
            : undefined
        }
      >
        {drawRow}
      </List>
      {isKnown && folder.hasFailed && (
        <div className={style.failure}>
          <RetryLine message="New messages couldn’t be loaded." onRetry={() => void refresh()} />
        </div>
      )}
    </div>
  )
}

const EmptyFolder = ({ box }: { box: MailboxType }) =>
  box === 'inbox' ? (
    <EmptyResultsView
      image={emptyTray}
      title="You’re All Caught Up"
      message="Check back later for personalized messages from your Advisors."
    />
  ) : (
    <EmptyResultsView
      image={emptyTray}
      title="No Messages to display"
      message="Once you reply to messages, they’ll be displayed here for easy access."
    />
  )

const idOf = ({ mailId }: Mail) => mailId
