import { useViewState } from '@core/views/use-view-state';
import { ShiftWeather } from '@features/hauling/weather/shift-weather';
import { HoldNotice } from '@features/plans/status/hold-notice';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { Tabs } from '@ui/navigation/tabs';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ProductionChart } from './chart/production-chart';
import { CyclesPanel } from './cycles/cycles-panel';
import { MonitoringMap } from './map/monitoring-map';
import { BroadcastMessages } from './panels/broadcast-messages';
import { CutOffCalculator } from './panels/cut-off-calculator';
import { EquipmentMoves } from './panels/equipment-moves';
import { HeadlineFigures } from './panels/headline-figures';
import { IncidentsInset } from './panels/incidents-inset';
import { JobHistory } from './panels/job-history';
import { MonitoredShiftCard } from './panels/monitored-shift-card';
import { TrucksCard } from './panels/trucks-card';
import type { MonitorProps } from './plan-monitor';
import { Simulation } from './simulator/simulation';
import { Simulator } from './simulator/simulator';
import { MixMatches } from './tickets/mix-matches';
import { RawMaterials } from './tickets/raw-materials';
import { TransactionsTable } from './tickets/transactions-table';

const TABS = [
  { id: 'tickets', label: 'Tickets' },
  { id: 'projection', label: 'Projection' },
  { id: 'cycles', label: 'Cycles' },
  { id: 'raw-materials', label: 'Raw Materials' },
  { id: 'simulator', label: 'Simulator' },
] as const;

const COLUMN = 'grid grid-cols-1 content-start gap-4';

export const MonitoringDetails = observer(function MonitoringDetails(props: MonitorProps) {
  const { monitor, plan } = props;
  const shift = monitor.selectedShift;

  return (
    <div className={`${COLUMN} @container`}>
      <HoldNotice plan={plan} />
      <HeadlineFigures plan={plan} />
      <div className="grid grid-cols-1 gap-4 @6xl:grid-cols-[minmax(0,1fr)_28rem] @6xl:grid-rows-[auto_1fr]">
        <div className={COLUMN}>
          <ProductionChart {...props} />
          <KeepsEntries items={shift ? [shift] : []} keyOf={({ id }) => id}>
            {(selected) => <MonitoredShiftCard {...props} shift={selected} />}
          </KeepsEntries>
        </div>
        <div className={`${COLUMN} @6xl:row-span-2`}>
          <MonitoringMap {...props} />
          <TrucksCard {...props} />
          <Card title="Incidents">
            <IncidentsInset {...props} />
          </Card>
          <Card>
            <CardSection title="Broadcast Messages" summary={plan.listedBroadcasts.length || null}>
              <BroadcastMessages plan={plan} />
            </CardSection>
            <EquipmentMoves plan={plan} />
            {plan.startOn && plan.jobNumber && (
              <CardSection title="Job History">
                <JobHistory plan={plan} startOn={plan.startOn} />
              </CardSection>
            )}
            <ShiftWeather site={plan.jobSite} startAt={plan.startAt} timeZoneId={plan.zone} />
          </Card>
        </div>
        <DetailTabs {...props} />
      </div>
    </div>
  );
});

const DetailTabs = observer(function DetailTabs(props: MonitorProps) {
  const { plan } = props;
  const [tab, setTab] = useState<(typeof TABS)[number]['id']>('tickets');
  const matches = useViewState(MixMatches, { plan });
  const simulation = useViewState(Simulation, { plan });

  return (
    <div className="min-w-0">
      <Tabs aria-label="Details" tabs={TABS} selected={tab} onSelect={setTab}>
        <Card>
          {tab === 'tickets' && <TransactionsTable {...props} />}
          {tab === 'projection' && <CutOffCalculator plan={plan} />}
          {tab === 'cycles' && <CyclesPanel {...props} />}
          {tab === 'raw-materials' && <RawMaterials matches={matches} />}
          {tab === 'simulator' && <Simulator simulation={simulation} />}
        </Card>
      </Tabs>
    </div>
  );
});
