import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DiversionDialog } from '../diversion-dialog';
import { DiversionsRoute } from './diversions.route';

export const DiversionsView = routeView(DiversionsRoute, ({ screen, modelTask }) => {
  const [edited, setEdited] = useState<{
    diversionId: string;
    ticket: Ticket;
    brokerId: Maybe<string>;
  } | null>(null);

  return (
    <PageLayout
      title="Diversions"
      subtitle="Loads that were sent to another job site"
      icon="route"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedList
        aria-label="Diversions"
        from={modelTask}
        empty={{
          icon: 'route',
          title: 'No diversions on these days',
          description: 'To send a load elsewhere, open its ticket and choose Divert Load.',
        }}
      >
        {(diversion) => (
          <DiversionItem
            diversion={diversion}
            onEdit={(ticket) =>
              setEdited({ ticket, diversionId: diversion.id, brokerId: diversion.brokerId })
            }
          />
        )}
      </LoadedList>

      {edited && (
        <DiversionDialog
          {...edited}
          afterChange={() => {
            setEdited(null);
            modelTask.reload();
          }}
          onClose={() => setEdited(null)}
        />
      )}
    </PageLayout>
  );
});

const DiversionItem = observer(function DiversionItem({
  diversion,
  onEdit,
}: {
  diversion: RecordOf<'material-transaction-diversion'>;
  onEdit: (ticket: Ticket) => void;
}) {
  const formatWhen = useFormatWhen();
  const { materialTransaction: ticket, newJobSite, driverInstructions, createdBy } = diversion;
  const from = ticket?.jobProductionPlan?.jobName ?? ticket?.jobSiteName;

  return (
    <ListItem
      title={`${formatNumber(diversion.divertedTons, { precision: 2 })} tons to ${newJobSite?.name ?? 'another site'}`}
      subtitle={joinPresent(
        [
          ticket?.ticketNumber && `Ticket ${ticket.ticketNumber}`,
          ticket?.materialSiteName,
          from && `meant for ${from}`,
          createdBy?.name && `diverted by ${createdBy.name}`,
        ],
        ' · ',
      )}
      aside={formatWhen(diversion.newDeliveryDate)}
      onClick={ticket ? () => onEdit(ticket) : undefined}
    >
      {driverInstructions && <p className="whitespace-pre-line text-ink-muted">{driverInstructions}</p>}
    </ListItem>
  );
});
