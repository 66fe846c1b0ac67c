import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { DriverMovementAnalysis } from '@features/driver-movement/ticket-analysis/driver-movement-analysis';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { inspectionOf } from '@records/tickets/inspection-of';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { LoadInspection } from './load-inspection';

const INCLUDES: IncludeTree = [
  'job-production-plan',
  { 'tender-job-schedule-shift': ['seller-operations-contact', 'tractor', 'trailer', 'accepted-trucker'] },
  'material-type',
  'material-site',
  { 'material-unit-of-measure-quantities': ['unit-of-measure'] },
  { trip: ['tender-job-schedule-shift', 'origin', 'destination'] },
  'file-attachments',
  {
    'material-transaction-inspections': [
      { 'file-attachments': ['created-by'] },
      'material-transaction-inspection-rejections.material-transaction-inspection',
    ],
  },
];

/** Loads one ticket with its inspection, and shows what an inspector needs to know the truck and judge its load. */
export const TicketInspection = observer(function TicketInspection({
  ticketId,
  canInspect,
}: {
  ticketId: string;
  canInspect: boolean;
}) {
  const queryAll = useService(QueryAll);
  const inspection = inspectionOf(useService(Store), ticketId);

  const loaded = useComputedTask(ticketId, function* (id) {
    return (
      (yield* queryAll.perform('material-transaction', { filter: { id }, include: INCLUDES }))[0] ?? null
    );
  });

  return (
    <Loaded from={loaded} empty={{ title: 'This ticket was not found' }} isInset>
      {(ticket) => {
        const shift = ticket.tenderJobScheduleShift;

        return (
          <div className="grid grid-cols-1 gap-4">
            <Card shouldAnimate={false}>
              <CardRow label="Load">
                {joinPresent(
                  [`${formatNumber(ticket.tons, { precision: 2 })} tons`, ticket.materialType?.name],
                  ' of ',
                )}
              </CardRow>
              <CardRow label="From">{ticket.materialSiteName}</CardRow>
              <CardRow label="Truck">
                {joinPresent(
                  [shift?.acceptedTrucker?.companyName, shift?.tractor?.number, shift?.trailer?.number],
                  ' · ',
                )}
              </CardRow>
              <CardRow label="Driver">{shift?.sellerOperationsContact?.name}</CardRow>
            </Card>
            <LoadInspection load={ticket} canInspect={canInspect} />
            {inspection && <FileAttachments of={inspection} title="Photos" isReadOnly={!canInspect} />}
            {shift?.sellerOperationsContactId && (
              <Card shouldAnimate={false}>
                <CardSection title="Driver Movement">
                  <DriverMovementAnalysis materialTransaction={ticket} />
                </CardSection>
              </Card>
            )}
          </div>
        );
      }}
    </Loaded>
  );
});
