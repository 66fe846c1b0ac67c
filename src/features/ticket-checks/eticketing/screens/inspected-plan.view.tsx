import { routeView } from '@core/router/route-view';
import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Fetch } from '@data/persistence/fetch';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { Zone } from '@lib/dates/zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { NetworkStatus } from '@platform/network/network-status';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ServerErrors } from '@ui/errors/server-errors';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadingRows } from '@ui/loading/loading-rows';
import { RecordPage } from '@ui/page/record-page';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { InspectedPlan } from '../inspected-plan';
import { LoadCard } from '../load-card';
import { loadIdOf } from '../loads';
import { InspectedPlanRoute } from './inspected-plan.route';

const TYPING_PAUSE_MS = 300;

const tons = (quantity: number) => formatNumber(quantity, { precision: 2 });

/** Lists the loads of one plan. An inspector accepts or rejects each when it arrives. */
export const InspectedPlanView = routeView(InspectedPlanRoute, ({ screen }) => {
  const formatWhen = useFormatWhen();
  const planId = useParam('job_production_plan_id');
  const plan = useViewState(InspectedPlan, { planId });
  const { isOffline } = useService(NetworkStatus);
  useRefreshWhileShown(plan.loading);

  return (
    <RecordPage
      from={plan.loading}
      title="E-Ticketing"
      icon="material-transaction"
      header={(summary) => ({
        title: formatJobLabel(summary),
        subtitle: (
          <Facts
            of={[
              formatWhen(summary.startOn),
              summary.jobSiteName,
              summary.customerCompanyName,
              summary.plannerName,
            ]}
          />
        ),
        actions: summary.currentUserCanShowPlan && (
          <BtnLinkTo
            to="browse.jump-to"
            query={{ toResource: 'job-production-plan', toResourceId: planId }}
            size="sm"
          >
            Open Plan
          </BtnLinkTo>
        ),
      })}
    >
      {(summary) => (
        <>
          {isOffline && (
            <AlertBox>
              You are offline. What you record is kept on this device, and sent when the connection is back.
              Only photos are lost if you close this page before.
            </AlertBox>
          )}
          <ServerErrors
            heading="Inspections and events may be missing"
            errors={plan.recordedTask.serverErrors}
            onRetry={plan.loading.retry}
          />
          {plan.materialTypeSummaries.map(({ displayName, tons: delivered, tonsInspected, tonsRejected }) => (
            <Card key={displayName} title={displayName} shouldAnimate={false}>
              <CardCells>
                <CardCell label="Tons delivered">{tons(delivered)}</CardCell>
                <CardCell label="Tons inspected">{tons(tonsInspected)}</CardCell>
                <CardCell label="Tons rejected" tone={tonsRejected > 0 ? 'red' : undefined}>
                  {tons(tonsRejected)}
                </CardCell>
              </CardCells>
            </Card>
          ))}
          <Loads
            plan={plan}
            canInspect={summary.currentUserCanInspect ?? false}
            zone={summary.jobSiteTimeZoneId || zoneOf(summary)}
            ticketNumber={screen.ticketNumber}
            onSearch={(text) => (screen.ticketNumber = text)}
          />
        </>
      )}
    </RecordPage>
  );
});

interface LoadsProps {
  plan: InspectedPlan;
  canInspect: boolean;
  zone: Zone;
  ticketNumber: string;
  onSearch: (text: string) => void;
}

const Loads = observer(function Loads({ plan, canInspect, zone, ticketNumber, onSearch }: LoadsProps) {
  const fetch = useService(Fetch);
  const formatDateTime = useFormatDateTime();
  const [material, setMaterial] = useState<string | null>(null);
  const { planId } = plan.props;
  const searched = ticketNumber.trim();

  // The loaded loads have no ticket numbers, so the server looks for the number that the inspector typed. It looks again after each
  // refresh, because the ticket may arrive only after the truck.
  const search = useComputedTask([planId, searched, plan.lastUpdatedAt], function* ([id, number]) {
    if (!number) return null;

    const filter = { 'job-production-plan': id, 'ticket-number': number };
    return { number, ids: yield* fetch.idsForFilter('material-transaction', filter) };
  });
  const foundIds = search.value?.number === searched ? search.value.ids : undefined;
  // Shows no load until the search has ended. Otherwise the inspector could accept a load that they did not search for.
  const isKnown = !searched || !!foundIds;

  const materials = uniq(plan.loads.flatMap((load) => load.material_type_display_name ?? []));
  // A ticket number finds its load among all materials.
  const loads = plan.loads.filter((load) =>
    searched ? foundIds?.includes(loadIdOf(load)) : !material || load.material_type_display_name === material,
  );

  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <SearchInput
          value={ticketNumber}
          placeholder="Ticket number"
          debounce={TYPING_PAUSE_MS}
          className="w-full sm:w-64"
          onSearch={onSearch}
        />
        {materials.length > 1 && (
          <Select<string>
            label="Material"
            isLabelHidden
            isClearable
            isDisabled={!!searched}
            blankLabel="All materials"
            className="w-full sm:w-56"
            options={keyOptions(materials).map(({ value }) => ({ value, label: value }))}
            value={searched ? null : material}
            onChange={setMaterial}
          />
        )}
        <span className="text-ink-muted">
          <Facts
            of={[
              isKnown && countOf(loads.length, 'load'),
              plan.lastUpdatedAt &&
                `Last updated at ${formatDateTime(plan.lastUpdatedAt, 'LT', { timeZone: zone })}`,
            ]}
          />
        </span>
        {plan.isPositionBlocked && (
          <Btn
            size="sm"
            icon="location-arrow"
            isPending={plan.locateTask.isRunning}
            onClick={() => plan.locateTask.start()}
          >
            Share My Position
          </Btn>
        )}
      </div>
      <FailedPart from={search} />
      {!isKnown && search.isComputing && <LoadingRows count={1} />}

      {isKnown && loads.length === 0 && (
        <EmptyState
          icon="material-transaction"
          title={joinPresent(['No accepted loads', searched && 'with this ticket number'], ' ')}
          description="A load appears here once its ticket has been accepted."
        />
      )}
      <ol aria-label="Loads" className="grid grid-cols-1 gap-3">
        {loads.map((load) => (
          <LoadCard key={loadIdOf(load)} {...{ load, canInspect, zone }} position={plan.position} />
        ))}
      </ol>
    </>
  );
});
