import { useService } from '@core/services/use-service';
import { DriverMessagesCard } from '@features/communications/driver-messages/driver-messages-card';
import { ActionItemListItem } from '@features/management/action-items/lists/action-item-list-item';
import { LocalSettings } from '@platform/storage/local-settings';
import { AlertCard } from '@ui/alerts/alert-card';
import { AlertCards } from '@ui/alerts/alert-cards';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { List } from '@ui/lists/list';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Attention } from './attention';
import type { AttentionList } from './attention-list';
import { BatchRow, InvoiceRow, ShiftRow } from './attention-rows';

const ALERTS = {
  actionItems: { shortName: 'action-items', fullName: 'My action items' },
  shiftsWithoutCheckIn: { shortName: 'check-ins', fullName: 'Shifts without a check-in' },
  unprocessedBatches: { shortName: 'batches', fullName: 'Unprocessed invoice batches' },
  unprocessedInvoices: { shortName: 'invoices', fullName: 'Invoices that the branch has not processed' },
};

type AlertName = keyof typeof ALERTS;

/** Lists everything that waits for the user. It opens over any screen. */
export const NotificationsPanel = observer(function NotificationsPanel() {
  const attention = useService(Attention);
  const settings = useService(LocalSettings);
  const { watchesDrivers } = attention;
  const openAlerts = settings.getSetting<string>('notifications', 'openAlerts') ?? '';

  const setOpen = (shortName: string, isOpen: boolean) => {
    const others = openAlerts.split(',').filter((name) => name && name !== shortName);
    settings.setSetting('notifications', 'openAlerts', [...others, ...(isOpen ? [shortName] : [])].join(','));
  };

  const refresh = (shortName: string) => {
    for (const [name, alert] of Object.entries(ALERTS))
      if (alert.shortName === shortName) attention[name as AlertName].retry();
  };

  return (
    <Dialog title="Notifications" placement="side" isDismissable onClose={attention.toggle}>
      <AlertCards namesHash={ALERTS} openAlerts={openAlerts} onCollapseChange={setOpen} onRefresh={refresh}>
        <Alert name="actionItems" list={attention.actionItems} settings={<DueBy />}>
          {(item) => <ActionItemListItem key={item.id} item={item} showsOrganization />}
        </Alert>
        {attention.watchesShifts && (
          <Alert name="shiftsWithoutCheckIn" list={attention.shiftsWithoutCheckIn}>
            {(shift) => <ShiftRow key={shift.id} shift={shift} />}
          </Alert>
        )}
        {attention.managesCustomers && (
          <>
            <Alert name="unprocessedBatches" list={attention.unprocessedBatches}>
              {(batch) => <BatchRow key={batch.id} batch={batch} />}
            </Alert>
            <Alert name="unprocessedInvoices" list={attention.unprocessedInvoices}>
              {(invoice) => <InvoiceRow key={invoice.id} invoice={invoice} />}
            </Alert>
          </>
        )}
      </AlertCards>

      {watchesDrivers && (
        <div className="mt-4">
          <DriverMessagesCard />
        </div>
      )}
    </Dialog>
  );
});

interface AlertProps<Item> {
  name: AlertName;
  list: AttentionList<Item>;
  settings?: ReactNode;
  children: (item: Item) => ReactNode;
}

const Alert = observer(function Alert<Item>({ name, list, settings, children }: AlertProps<Item>) {
  return (
    <>
      <AlertCard name={name} count={list.count} isLoading={list.isLoading} settings={settings}>
        <List size="sm" aria-label={ALERTS[name].fullName}>
          {list.value?.map(children)}
        </List>
      </AlertCard>
      <FailedPart from={list} className="m-gutter" />
    </>
  );
});

const DueBy = observer(function DueBy() {
  const attention = useService(Attention);

  return (
    <BtnGrp<string | number>
      aria-label="Due"
      size="sm"
      options={[
        { value: '', label: 'All' },
        { value: 0, label: 'By today' },
        { value: 7, label: 'Within a week' },
        { value: 'unknown', label: 'No due date' },
      ]}
      selected={attention.actionItemsDueBy ?? ''}
      onSelect={(dueBy: string | number) => {
        attention.actionItemsDueBy = dueBy === '' ? null : dueBy;
        attention.actionItems.startOver();
      }}
    />
  );
});
