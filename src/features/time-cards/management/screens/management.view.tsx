import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { StatusDashboard } from '@features/time-cards/approvals/dashboard/status-dashboard';
import { PlanCrewTimeSheets } from '@features/time-sheets/sheet-lists/crews/plan-crew-time-sheets';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobLabel, formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { ServerErrors } from '@ui/errors/server-errors';
import { ListFilters } from '@ui/filters/list-filters';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { Switch } from '@ui/inputs/switch';
import { useMedia } from '@ui/layout/use-media';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadingBar } from '@ui/loading/loading-bar';
import { PageLayout } from '@ui/page/page-layout';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CARD_FILTERS, CARD_FILTER_NAMES, type CardFilterValues } from '../card-filters';
import { PlanGroup } from '../plan-group/plan-group';
import { ManagementRoute } from './management.route';

const NO_PLANS = {
  icon: 'time-card',
  title: 'No plans with accepted shifts',
  description: 'Choose other dates or filters, or show the plans of others too.',
} as const;

export const ManagementView = routeView(ManagementRoute, ({ route, screen, modelTask }) => {
  const { range, selectedPlan } = route;
  const shownPlan = modelTask.value && selectedPlan;
  const isPhone = useMedia().isXs;

  return (
    <PageLayout
      title="Time Card Management"
      icon="time-card"
      width="full"
      actions={
        <>
          <DateRangeFilter
            label="Dates"
            isLabelHidden
            offersSingleDay
            value={{ startOn: range.startOn, endOn: range.endOn ?? range.startOn }}
            onChange={({ startOn, endOn }) => assign(screen, { startOn, endOn })}
          />
          <Btn icon="refresh" aria-label="Refresh" onClick={route.reloadAll} />
        </>
      }
      toolbar={<ListFilters screen={screen} />}
    >
      {/* Only for customers, because a branch has another page for its open time cards. */}
      {route.isCustomers && (
        <StatusDashboard
          organizationModelName="customer"
          organizationId={route.organizationId}
          isExpanded={screen.isShowingOpenCards ?? !isPhone}
          setIsExpanded={(isExpanded) => (screen.isShowingOpenCards = isExpanded)}
          tab={screen.openCardsTab}
          setTab={(tab) => (screen.openCardsTab = tab)}
        />
      )}
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[15rem_minmax(0,1fr)]">
        <PlanChoice route={route} />
        <div className="grid min-w-0 grid-cols-1 gap-4">
          <Loaded from={modelTask}>
            {({ errors }) => (
              <>
                <ServerErrors
                  heading="Plans that began on an earlier day could not be loaded"
                  errors={errors}
                  onRetry={route.reloadPlans}
                />
                {!selectedPlan && errors.length === 0 && <EmptyState {...NO_PLANS} />}
              </>
            )}
          </Loaded>
          {/* The card stays while a search or another day loads, because something may be half entered in it. */}
          <div hidden={!shownPlan} className="grid grid-cols-1 gap-4">
            <Card
              // Without a title, the card would be drawn anew.
              title={shownPlan ? formatJobLabel(shownPlan) : 'No plan'}
              subtitle={
                shownPlan && joinPresent([route.nameCustomer(shownPlan), shownPlan.planner?.name], ' · ')
              }
              shouldAnimate={false}
              actions={
                <Switch
                  label="Time sheets"
                  value={screen.isShowingTimeSheets}
                  onChange={(isOn) => (screen.isShowingTimeSheets = isOn)}
                />
              }
            >
              <CardFilterBar screen={screen} />
              <KeepsEntries items={shownPlan ? [shownPlan] : []} keyOf={({ id }) => id} className="divide-y">
                {(plan) => <PlanGroup plan={plan} cardFilters={screen} />}
              </KeepsEntries>
            </Card>
            {shownPlan && screen.isShowingTimeSheets && (
              <PlanCrewTimeSheets key={shownPlan.id} planId={shownPlan.id} />
            )}
          </div>
        </div>
      </div>
    </PageLayout>
  );
});

const PlanChoice = observer(function PlanChoice({ route }: { route: ManagementRoute }) {
  const { screen, plans, selectedPlan, modelTask } = route;

  return (
    <Card shouldAnimate={false}>
      {plans.length > 0 && (
        <div className="max-h-60 overflow-y-auto xl:max-h-[60vh]">
          <List aria-label="Plans">
            {plans.map((plan) => {
              const shifts = plan.brokerShiftsAccepted;
              const toReview = shifts.filter(({ stage }) => stage === 'submitted').length;
              const approved = shifts.filter(({ timeCard }) => timeCard?.status === 'approved').length;

              return (
                <ListItem
                  key={plan.id}
                  title={plan.jobName || formatJobName(plan)}
                  subtitle={joinPresent([plan.jobName && plan.jobNumber, route.nameCustomer(plan)], ' · ')}
                  isSelected={plan === selectedPlan}
                  onClick={() => (screen.selectedPlanId = plan.id)}
                >
                  <p className="flex flex-wrap items-center gap-x-2 text-xs text-ink-muted tabular-nums">
                    {formatDay(plan.startOn, 'MMM D')}
                    {/* The plan's shifts load after the plan, one page at a time. */}
                    {modelTask.isLoading ? (
                      <LoadingBar className="w-20" />
                    ) : (
                      <>
                        {` · ${approved} of ${shifts.length} approved`}
                        {toReview > 0 && <Badge tone="yellow">{toReview} to review</Badge>}
                      </>
                    )}
                  </p>
                </ListItem>
              );
            })}
          </List>
        </div>
      )}
      <CardBody className="grid grid-cols-1 gap-3">
        <div className="flex flex-wrap gap-x-4 gap-y-3 touch:-my-2 touch:gap-y-0 xl:flex-col">
          <Switch
            label="Only my plans"
            value={screen.showOnlyPlansWithStake}
            onChange={(isOn) => (screen.showOnlyPlansWithStake = isOn)}
          />
          <Switch
            label="Only prevailing wage"
            value={screen.filterPlansByPrevailingWage}
            onChange={(isOn) => (screen.filterPlansByPrevailingWage = isOn)}
          />
        </div>
        <Select
          label="Billable unit"
          size="sm"
          blankLabel="All"
          isClearable
          options={idOptions(route.unitOptions, 'name')}
          value={screen.selectedServiceTypeUnitOfMeasureId}
          onChange={(id) => (screen.selectedServiceTypeUnitOfMeasureId = id ?? '')}
        />
      </CardBody>
    </Card>
  );
});

const CardFilterBar = observer(function CardFilterBar({ screen }: { screen: CardFilterValues }) {
  const count = CARD_FILTER_NAMES.filter((name) => screen[name]).length;

  return (
    <CardSection title="Filter Time Cards" summary={count > 0 && `${count} set`} isInitiallyOpen={count > 0}>
      <CardBody className="flex flex-wrap gap-3 *:min-w-36">
        {CARD_FILTER_NAMES.map((name) => (
          <Select
            key={name}
            label={CARD_FILTERS[name].label}
            options={CARD_FILTERS[name].options}
            size="sm"
            blankLabel="All"
            isClearable
            value={screen[name]}
            onChange={(value) => (screen[name] = value ?? '')}
          />
        ))}
      </CardBody>
    </CardSection>
  );
});
