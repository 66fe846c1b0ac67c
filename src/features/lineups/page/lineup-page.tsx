/*
 * Lays out the lineup page around one `LineupShow` view state, built from the branch, the shown
 * selection and the screen's plan filters. Children get that state through `LineupShowContext` or
 * as plain props, so they all read the same lineups and shifts. The reference lineup gates the
 * dispatch column, the sticky bar and the summary dialog, while tallies, plans and tenders are
 * placed with or without one. Offering again, dispatching and fulfilling each hand `show.refresh`
 * down as their callback, the same function the Refresh button runs.
 */
import { useViewState } from '@core/views/use-view-state';
import { DispatchForm } from '@features/lineups/dispatching/dispatch-form';
import { DispatchList } from '@features/lineups/dispatching/dispatch-list';
import { ReleasesCard } from '@features/lineups/releases/releases-card';
import { ScenariosCard } from '@features/lineups/scenarios/scenarios-card';
import { OfferAgainButton } from '@features/lineups/shifts/assigning/offer-again-button';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { formatDay } from '@lib/dates/format-in-zone';
import { capitalize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListFilters } from '@ui/filters/list-filters';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { StickyBar } from '@ui/page/sticky-bar';
import { ScrollTo } from '@ui/scrolling/scroll-to';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { PlanCandidatesCard } from './candidates/plan-candidates-card';
import type { LineupScreen } from './lineup-screen';
import { LineupShow, type LineupShowProps } from './lineup-show';
import { LineupShowContext } from './lineup-show-context';
import { NotifyCrewCard } from './notices/notify-crew-card';
import { SummaryRequestDialog } from './notices/summary-request-dialog';
import { LineupPlans } from './plans/lineup-plans';
import { TalliesCard } from './tallies-card';
import { TendersCard } from './tenders-card';

/**
 * Shared by the card's `id` and the sticky bar's scroll target, which prefixes it with `#`; both
 * must keep using this constant or the jump finds nothing.
 */
const DISPATCH_CARD = 'dispatch-card';

/**
 * `filters` is left out because the page takes them from `screen.planFilters`; the toolbar edits
 * the same screen, so a caller cannot supply a second, diverging set.
 */
interface Props extends Omit<LineupShowProps, 'filters'> {
  screen: LineupScreen;
  actions?: ReactNode;
  menu?: ReactNode;
}

export const LineupPage = observer(function LineupPage({ screen, branchId, shown, actions, menu }: Props) {
  const show = useViewState(LineupShow, { branchId, shown, filters: screen.planFilters });
  // Opening the dialog takes this flag and a reference lineup together. If the lineup goes away
  // while the flag is set, the dialog unmounts but the flag stays true until `onClose` runs.
  const [isRequestingSummary, setRequestingSummary] = useState(false);

  // `window` here is the reference lineup and hides the browser global throughout this component;
  // use `globalThis` if the real one is ever needed.
  const { customerId, lineups, referenceLineup: window } = show;
  // Only a customer's page is titled after a lineup, the first in the list. Without a customer, or
  // with an empty list, this is undefined, so the title falls back to "Lineup" and the subtitle is
  // dropped.
  const lineup = customerId ? lineups[0] : undefined;
  // The summary dialog and the notify card act at this level: the customer when there is one,
  // otherwise the branch as broker. `as const` keeps `type` a literal, so the two shapes stay
  // distinguishable.
  const organization = customerId
    ? ({ type: 'customer', id: customerId } as const)
    : ({ type: 'broker', id: branchId } as const);

  // Refresh shows as pending only once a reference lineup exists, so a load without one leaves the
  // button idle. The `contents` wrapper adds no box of its own, letting the aside's cards join the
  // parent layout while still being hidden together in print.
  return (
    <LineupShowContext value={show}>
      <PageLayout
        width="full"
        icon="lineup"
        title={lineup ? lineupLabel(lineup) : 'Lineup'}
        subtitle={
          lineup && (
            <Facts
              of={[
                lineup.customerCompanyName,
                formatDay(lineup.date, 'dddd, MMM D'),
                capitalize(lineup.timeLabel),
              ]}
            />
          )
        }
        actions={
          <>
            {actions}
            <Btn
              icon="refresh"
              aria-label="Refresh"
              isPending={show.loadLineupPlansTask.isRunning && !!window}
              onClick={show.refresh}
            />
          </>
        }
        menu={
          <>
            <MenuItem icon="envelope" isDisabled={!window} onClick={() => setRequestingSummary(true)}>
              Send Summary
            </MenuItem>
            {menu}
          </>
        }
        toolbar={<ListFilters screen={screen} shownCount={3} />}
        aside={
          window ? (
            <div className="contents print:hidden">
              <PlanCandidatesCard window={window} />
              <Card
                id={DISPATCH_CARD}
                title="Dispatch"
                actions={<OfferAgainButton shifts={show.countedShifts} afterOffer={show.refresh} />}
              >
                <DispatchForm waiting={show.shiftsWaitingForDispatch} afterDispatch={show.refresh} />
                <DispatchList
                  dispatchIds={lineups.flatMap((each) => each.idsOf('lineupDispatches'))}
                  afterFulfillment={show.refresh}
                />
              </Card>
              <ReleasesCard branchId={branchId} customerId={customerId} window={window} />
              <NotifyCrewCard organization={organization} window={window} />
            </div>
          ) : null
        }
      >
        <TalliesCard />
        <Scenarios show={show} />
        <LineupPlans />
        <TendersCard />
        {window && <DispatchBar waitingCount={show.shiftsWaitingForDispatch?.length ?? 0} />}
      </PageLayout>

      {isRequestingSummary && window && (
        <SummaryRequestDialog
          level={organization}
          window={window}
          onClose={() => setRequestingSummary(false)}
        />
      )}
    </LineupShowContext>
  );
});

/**
 * Being its own observer, it tracks the observables it reads from `show` and can re-render without
 * the whole page doing so.
 */
const Scenarios = observer(function Scenarios({ show }: { show: LineupShow }) {
  // The empty object lets a missing reference lineup and one lacking a date or time end in the
  // same early return.
  const { date, time } = show.referenceLineup ?? {};
  if (!date || !time) return null;

  // `window` receives the time's label here, not the lineup object that the page's other cards
  // take under that name.
  return (
    <div className="contents print:hidden">
      <ScenariosCard
        brokerId={show.props.branchId}
        customerId={show.customerId}
        date={date}
        window={time.label}
        lineupJobScheduleShifts={compact(show.countedShifts.map((shift) => shift.lineupJobScheduleShift))}
      />
    </div>
  );
});

/** Links to the dispatch on narrow screens, where its card stands far below the plans. */
function DispatchBar({ waitingCount }: { waitingCount: number }) {
  // An unloaded waiting list also lands here, since the page turns undefined into 0; with three
  // waiting shifts the bar appears and counts 3.
  if (waitingCount === 0) return null;

  // The scroll target is present whenever this bar is, because the page renders both under the
  // same reference lineup condition.
  return (
    <StickyBar label="Ready to dispatch" className="xl:hidden print:hidden">
      <span className="font-medium">{countOf(waitingCount, 'shift')} ready</span>
      <ScrollTo
        target={`#${DISPATCH_CARD}`}
        offset={-72}
        variant="primary"
        icon="arrow-down"
        className="ml-auto"
      >
        Dispatch
      </ScrollTo>
    </StickyBar>
  );
}
