import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { LoadInspection } from '@features/ticket-checks/inspections/load-inspection';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { CARD_SURFACE } from '@ui/cards/card-surface';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type InspectedLoad, loadIdOf, tonsOfLoad } from './loads';

interface Props {
  load: InspectedLoad;
  zone: Zone;
  canInspect: boolean;
  position: { lat: number; lng: number } | undefined;
}

/** Shows a truck's load: how to recognise the truck, the verdict, and the recorded events. */
export const LoadCard = observer(function LoadCard({ load, zone: timeZone, canInspect, position }: Props) {
  const formatDateTime = useFormatDateTime();
  const id = loadIdOf(load);
  const tons = tonsOfLoad(load);
  const { cycleMinutes } = load;
  const events = useService(Store)
    .peekAll('site-event')
    .filter((event) => !event.isNew && !event.isDeleted && event.materialTransactionId === id);

  return (
    <li className={cn(CARD_SURFACE, 'grid grid-cols-1 gap-3 px-gutter py-3')}>
      <div className="flex items-baseline justify-between gap-3">
        <h3 className="min-w-0 font-semibold">
          {joinPresent([load.trucker_company_name, load.tractor_number, load.trailer_number], ' · ')}
        </h3>
        <span className="shrink-0 tabular-nums">{formatNumber(tons, { precision: 2 })} tons</span>
      </div>
      <div className="text-ink-muted">
        <Facts
          of={[
            formatDateTime(load.transaction_at, 'LT', { timeZone }),
            cycleMinutes !== undefined && `${cycleMinutes} min since its last load`,
            load.material_type_display_name,
            load.origin_name && `from ${load.origin_name}`,
          ]}
        />
      </div>
      {events.length > 0 && (
        <ul aria-label="Events" className="text-ink-muted">
          {sortByDate(events, 'eventAt').map((event) => (
            <li key={event.id}>
              {joinPresent(
                [
                  formatDateTime(event.eventAt, 'LT', { timeZone }),
                  formatKey(event.eventType),
                  formatKey(event.eventKind),
                ],
                ' · ',
              )}
            </li>
          ))}
        </ul>
      )}
      <LoadInspection load={{ id, tons }} {...{ position, canInspect }} />
    </li>
  );
});
