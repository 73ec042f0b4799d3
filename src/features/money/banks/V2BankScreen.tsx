/*
 * Lists the firm's bank accounts under the sum of their balances, and leads to the single account
 * and to the form for a new one. The list belongs to `BankAccounts` and is loaded when the screen
 * appears; both ways out reload it on return, so the sums and cards follow what was done there.
 * Adding is offered only to those with the right, while looking is open to whoever reaches the
 * screen.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { closedBalance, inBankOrder, maskedAccountNumber, totalBalance } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './banks.module.css'
import { useBankWords } from './bankWords.ts'
import { bankDetailScreen, bankFormScreen } from './doors.ts'

const Banks = observer(function Banks({ close }: ScreenProps<object>) {
  const app = useApp()
  const t = useTexts(bankTexts)
  const { bankAccounts } = useTexts(commonTexts)
  // `reload` is called without its object below, so it must not need `this` from the call.
  const { list, reload } = app.get(BankAccounts)
  useEffect(() => void list.load(), [list])
  // Counted after the same ordering that the cards go through, so the number in the subtitle
  // matches the cards drawn. A list without a value counts as 0, which hides the subtitle.
  const count = inBankOrder(list.value ?? []).length
  const add = async () => {
    await open(bankFormScreen, {})
    // Runs after a cancelled form as well; the answer isn't looked at.
    await reload()
  }
  const show = async (id: string) => {
    await open(bankDetailScreen, { id })
    // Not waited for: on a bad line the same account would take no other tap until then.
    void reload()
  }
  // Without the right this is false, and React draws nothing for it.
  const foot = app.get(AuthProvider).may('addBanks') && (
    <PageFoot>
      <V2Button label={t.addBankAccount} minHeight={54} testId="v2-bank-jodo" onTap={add} />
    </PageFoot>
  )
  return (
    <V2Page
      pad="12px 16px 24px"
      title={bankAccounts}
      subtitle={count > 0 && t.accountCount(count)}
      onBack={close}
      bottom={foot}
      onRefresh={() => reload()}
    >
      <LoadView of={list} failed={t.accountsDidNotLoad}>
        {(all) => {
          const accounts = inBankOrder(all)
          // Emptiness is judged by the list that would be drawn, so the note and the cards can't
          // both be missing.
          if (accounts.length === 0) return <ListNote text={t.noAccountYet} />
          // Both sums are taken over `all`, not over the ordered list. The closed part gets its
          // own line unless it is 0, so the total can be squared with the cards.
          const [total, closed] = [totalBalance(all), closedBalance(all)]
          return (
            <>
              <TotalCard
                label={t.balanceInAll}
                amount={formatSignedRupees(total)}
                tone={total < 0 ? 'bad' : undefined}
                testId="v2-bank-kul"
              >
                {closed !== 0 && <span data-testid="v2-bank-band">{t.inClosed(formatSignedRupees(closed))}</span>}
              </TotalCard>
              {accounts.map((account) => (
                <AccountCard key={account.id} account={account} onTap={() => show(account.id)} />
              ))}
              <p className={styles.soft}>{t.lastFourDigits}</p>
            </>
          )
        }}
      </LoadView>
    </V2Page>
  )
})

export default Banks

/**
 * The limit is shown whenever it is above 0, whatever the kind of account; the detail screen asks
 * for an overdraft kind as well. A balance of exactly 0 has the good colour, as only less than 0
 * is bad.
 */
function AccountCard({ account, onTap }: { account: TenantBankAccount; onTap: () => unknown }) {
  const t = useTexts(bankTexts)
  const { kindLabel } = useBankWords()
  // An active account that isn't the main one gets no chips; a main account that has been closed
  // gets both.
  const { id, accountType, currentBalance, odLimit, usedOdAmount, isDefault, isActive } = account
  const masked = maskedAccountNumber(account.accountNumber)
  return (
    <Card look="v2" gap="0 0 10px" pad={14} testId={`v2-bank-${id}`} onTap={onTap}>
      <Row
        inCard
        title={account.bankName.trim() || kindLabel(accountType)}
        sub={[
          (isDefault || !isActive) && (
            <span className={shared.chips6}>
              {isDefault && <V2Chip tone="good" label={t.main} />}
              {!isActive && <V2Chip label={t.closed} />}
            </span>
          ),
          kindLabel(accountType),
          masked && <span data-testid={`v2-bank-ank-${id}`}>{masked}</span>,
          odLimit > 0 && t.odLimitAndUsed(formatPaiseRupees(odLimit), formatPaiseRupees(usedOdAmount)),
        ]}
        side={
          <Amount text={formatSignedRupees(currentBalance)} tone={currentBalance < 0 ? 'var(--bad)' : 'var(--good)'} />
        }
      />
    </Card>
  )
}
