import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import type { ViewPlan } from '@records/lineup-view/plan';
import { KeptEntries } from '@ui/inputs/entries';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { Switch } from '@ui/inputs/switch';
import { LoadingRows } from '@ui/loading/loading-rows';
import { NearView } from '@ui/scrolling/near-view';
import type { EmptyStateProps } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { use, useState } from 'react';
import { LINEUP_SETTINGS, type LineupShow, planIdsOf } from '../lineup-show';
import { useLineupShow } from '../lineup-show-context';
import { PlanCard } from './plan-card';

const CARD_HEIGHT = 190;
const SHIFT_HEIGHT = 66;

export const LineupPlans = observer(function LineupPlans() {
  const show = useLineupShow();
  const { settings, filteredJobProductionPlans: plans } = show;
  const total = show.planCount;

  return (
    <>
      {total > 0 && show.loadLineupPlansTask.value && (
        <div className="flex flex-wrap items-center gap-x-5 gap-y-2 print:hidden">
          <p className="grow text-ink-muted max-sm:w-full">
            {plans.length < total && `${plans.length} of `}
            {countOf(total, 'plan')}
          </p>
          <Switch
            label="Show accepted plans"
            value={show.shouldShowAcceptedShifts}
            onChange={(isOn) => settings.setSetting(LINEUP_SETTINGS, 'shouldShowAcceptedShifts', isOn)}
          />
          <Switch
            label="Compact"
            value={show.isShowingCompactLineup}
            onChange={(isOn) => settings.setSetting(LINEUP_SETTINGS, 'isShowingCompactLineup', isOn)}
          />
        </div>
      )}

      {/* The list stays while the user works in it, even if a filter leaves no plan to show. */}
      <KeepsEntries
        items={[plans]}
        keyOf={({ length }) => (length > 0 ? 'plans' : 'none')}
        className="min-w-0"
      >
        {(items) => (
          <LoadedItems from={show.plansLoad} items={items} showsHeld empty={emptyStateOf(show, total)}>
            {(shown) => (
              <>
                <ul aria-label="Plans" className="grid grid-cols-1 gap-4">
                  <KeepsEntries items={shown} keyOf={({ id }) => id} className={null}>
                    {(plan) => <PlanEntry plan={plan} />}
                  </KeepsEntries>
                </ul>
                {show.loadLineupPlansTask.isLoading && shown.length < planIdsOf(show.lineups).length && (
                  <LoadingRows count={2} />
                )}
              </>
            )}
          </LoadedItems>
        )}
      </KeepsEntries>
    </>
  );
});

function emptyStateOf(show: LineupShow, total: number): EmptyStateProps {
  if (total === 0)
    return {
      icon: 'lineup',
      title: 'No plans lined up yet',
      description: 'Add some of the candidates to begin.',
    };

  return show.jobProductionPlans.length > 0 && !show.props.filters.filterByJob
    ? {
        icon: 'check-circle',
        title: 'Every shift is accepted',
        description: 'Turn on “Show accepted plans” to see them.',
      }
    : { icon: 'search', title: 'No plans match', description: 'Try other filters.' };
}

/** Draws a plan's card only near the view. Once the user has worked in it, the card stays, so that nothing typed is lost. */
const PlanEntry = observer(function PlanEntry({ plan }: { plan: ViewPlan }) {
  const { isShowingCompactLineup } = useLineupShow();
  const [isKept, setKept] = useState(false);
  const { isLeftOut } = use(KeptEntries);

  return (
    <NearView
      as="li"
      hidden={isLeftOut}
      isKept={isKept}
      height={CARD_HEIGHT + (isShowingCompactLineup ? 0 : plan.liveShifts.length * SHIFT_HEIGHT)}
      placeholder={formatJobName(plan)}
      onFocusCapture={() => setKept(true)}
    >
      <PlanCard plan={plan} />
    </NearView>
  );
});
