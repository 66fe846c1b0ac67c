import { routeView } from '@core/router/route-view';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Card } from '@ui/cards/card';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { type Need, pairNeeds } from '../need-pairs';
import { NeedsMap } from '../needs-map';
import { NeedsTable } from '../needs-table';
import { NeedsRoute } from './needs.route';

const PLAN = 'job-production-plan';
const INCLUDES = [
  'resource',
  'resource.organization',
  'resource-classification',
  PLAN,
  ...[
    'broker',
    'customer',
    'job-site',
    'planner',
    'labor-requirements',
    'labor-requirements.laborer',
    'labor-requirements.laborer.user',
    'labor-requirements.resource-classification',
  ].map((part) => `${PLAN}.${part}`),
];

export const NeedsView = routeView(NeedsRoute, ({ route, screen }) => {
  const { startOn, endOn } = screen.period;

  const load = useQueryAll('equipment-movement.equipment-requirement', {
    filter: {
      broker: route.param('branch_id'),
      'start-on-effective-min': startOn,
      'start-on-effective-max': endOn,
    },
    include: INCLUDES,
    fields: { users: 'name,mobile-number,mobile-number-formatted' },
  });
  useRefreshWhileShown(load, { every: WHEN_USER_RETURNS });
  const loading = load.current;

  const [wantedStatuses, planners, classifications] = [
    screen.statuses,
    screen.planners,
    screen.equipmentClassifications,
  ].map(splitCommaList) as [string[], string[], string[]];
  const isAmong = (ids: readonly string[], id: string | null | undefined) =>
    ids.length === 0 || (!!id && ids.includes(id));

  const isWanted = ({ jobProductionPlan: plan, resourceClassificationId }: Need) =>
    !!plan &&
    (wantedStatuses.length > 0 ? isAmong(wantedStatuses, plan.status) : !isCalledOff(plan)) &&
    isAmong(planners, plan.plannerId) &&
    isAmong(classifications, resourceClassificationId);

  const all = loading.value ?? [];
  const needs = sortBy(all.filter(isWanted), 'neededFrom');
  // Uses all plans, because a machine may come from one that the filters hide.
  const pairs = pairNeeds(all.filter(({ jobProductionPlan: plan }) => plan && !isCalledOff(plan)));

  return (
    <PageLayout
      title="Plan Needs"
      subtitle="The equipment that these days' plans ask for"
      icon="equipment"
      width="full"
      tabs={<MovementTabs />}
      toolbar={<ListFilters screen={screen} />}
    >
      <Loaded from={loading}>
        {() =>
          needs.length === 0 ? (
            <Card>
              <EmptyState icon="equipment" title="No plan needs equipment like this on these days" />
            </Card>
          ) : (
            <>
              <NeedsMap needs={needs} />
              <NeedsTable
                requirements={needs}
                pairs={pairs}
                mobilization={screen.mobilization}
                setMobilization={(method) => (screen.mobilization = method)}
              />
            </>
          )
        }
      </Loaded>
    </PageLayout>
  );
});
