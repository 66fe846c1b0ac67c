import { useQueryAll } from '@data/loading/use-query-all';
import type { Zone } from '@lib/dates/zone';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { plannedPlanIds } from './planned-plans';
import type { StockBar } from './waterfall';
import { WaterfallChart } from './waterfall-chart';

const INCLUDES = [
  'seller-operations-contact',
  'accepted-trucker',
  'trailer',
  'job-schedule-shift',
  'job-schedule-shift.job.job-site',
  'job-schedule-shift.job.job-production-plan',
].join(',');

interface Props {
  name: string;
  bars: readonly StockBar[];
  interval: number;
  timeZoneId: Zone;
}

/** Shows how a site's stock develops. A click on a movement also shows the trucks that are going to haul it. */
export const SiteStock = observer(function SiteStock({ name, bars, interval, timeZoneId }: Props) {
  const formatRange = useFormatRange();
  const [selectedBar, setSelectedBar] = useState<StockBar>();
  const movement = selectedBar?.movement;

  const shifts = useQueryAll('tender-job-schedule-shift', {
    ids: { jobProductionPlan: movement ? plannedPlanIds(movement) : [] },
    filter: { cancelled: false, 'related-tender-status': 'accepted', 'is-managed': true },
    include: INCLUDES,
  });
  const journeys = (shifts.current.value ?? []).flatMap(({ id, startAt, endAt }) =>
    movement && startAt && endAt ? { id, startAt, endAt } : [],
  );

  return (
    <Card title={name}>
      <CardBody>
        <WaterfallChart
          label={`Stock at ${name}`}
          {...{ bars, interval, journeys }}
          onPick={setSelectedBar}
        />
      </CardBody>

      {movement && (
        <>
          <div className="flex items-center justify-between gap-3 px-gutter py-2">
            <h3 className="font-medium">Trucks for {selectedBar.label}</h3>
            <Btn size="sm" icon="times" aria-label="Close" onClick={() => setSelectedBar(undefined)} />
          </div>
          <LoadedList
            aria-label="Dispatched trucks"
            from={shifts.current}
            empty={{
              icon: 'truck',
              title: 'No trucks yet',
              description: 'No accepted shift hauls this material.',
              isCompact: true,
            }}
          >
            {(shift) => (
              <ListItem
                title={shift.acceptedTrucker?.companyName ?? 'Unnamed trucker'}
                subtitle={
                  <Facts
                    of={[
                      shift.trailer?.number,
                      shift.sellerOperationsContact?.name,
                      shift.jobScheduleShift?.job?.jobSite?.name,
                    ]}
                  />
                }
                aside={formatRange(shift.startAt, shift.endAt, { timeZone: timeZoneId })}
              />
            )}
          </LoadedList>
        </>
      )}
    </Card>
  );
});
