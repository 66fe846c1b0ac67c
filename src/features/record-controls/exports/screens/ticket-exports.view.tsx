import { useParam } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Exports } from '../exports';
import type { Export } from '../formatted-file';
import { NewTicketExport } from './new-ticket-export';

export const TicketExportsView = observer(function TicketExportsView() {
  const brokerId = useParam('branch_id');
  const [newest, setNewest] = useState<Export>();

  return (
    <PageLayout
      title="Ticket Exports"
      subtitle="Tickets as files that your own systems read"
      icon="file-download"
    >
      <NewTicketExport brokerId={brokerId} afterSave={setNewest} />
      <Exports modelName="material-transactions-export" isInset {...{ brokerId, newest }} />
    </PageLayout>
  );
});
