import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { IncidentListItem } from '@features/incidents/of-plans/incident-list-item';
import { useIncidentsOfPlans } from '@features/incidents/of-plans/use-incidents-of-plans';
import { ProductionChart } from '@features/monitoring/live/chart/production-chart';
import { HeadlineFigures } from '@features/monitoring/live/panels/headline-figures';
import { PlanMonitor } from '@features/monitoring/live/plan-monitor';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { useStillGoingOn } from '@features/plans/summary/use-still-going-on';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { ProgressBar } from '@ui/loading/progress-bar';
import { PageLayout } from '@ui/page/page-layout';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { SlideShowBoard, TIMEOUTS } from '../slide-show-board';
import { SlideShowRoute, type SlideShowScreen } from './slide-show.route';

const SIZES = {
  small: 'grid-cols-2 md:grid-cols-4 xl:grid-cols-6',
  medium: 'grid-cols-1 sm:grid-cols-2 xl:grid-cols-4',
  large: 'grid-cols-1 md:grid-cols-2',
} as const;

const SIZE_OPTIONS = [
  { value: 'small', label: 'Small' },
  { value: 'medium', label: 'Medium' },
  { value: 'large', label: 'Large' },
] as const;

export const SlideShowView = routeView(SlideShowRoute, ({ route, screen, modelTask }) => {
  const day = modelTask.value?.day ?? screen.day;
  const earlier = useStillGoingOn(day, route.owner, SUMMARY_QUERY);
  useRefreshWhileShown(earlier, { isGated: false });

  return (
    <PageLayout
      title="Slide Show"
      subtitle="How the day's plans go, one after another, for the screen on the wall"
      icon="monitor"
      width="full"
      toolbar={<DateStepper value={day} onChange={screen.showDay} />}
    >
      <Loaded from={modelTask}>
        {({ plans }) => <Board screen={screen} plans={[...(earlier.current.value ?? []), ...plans]} />}
      </Loaded>
    </PageLayout>
  );
});

interface Props {
  screen: SlideShowScreen;
  plans: readonly SummaryPlan[];
}

const Board = observer(function Board(props: Props) {
  const board = useViewState(SlideShowBoard, props);
  const { screen } = props;
  const { plans, slide } = board;
  const isRunning = screen.isSlideShowMode;

  return (
    <div className="grid grid-cols-1 gap-4">
      {isRunning ? (
        <div className="flex items-center justify-between gap-2">
          <p className="text-ink-muted">
            {slide && `${plans.indexOf(slide) + 1} of ${countOf(plans.length, 'plan')}`}
          </p>
          <Btn onClick={board.exitSlideShow}>Exit Slide Show</Btn>
        </div>
      ) : (
        <Settings {...props} board={board} />
      )}
      {slide ? (
        <Slide key={slide.id} plan={slide} />
      ) : (
        <EmptyState
          icon="job-production-plan"
          title="No plans to show"
          description="Choose another day, or show the plans that are left out."
        />
      )}
      {screen.isShowingIncidents && plans.length > 0 && <Incidents planIds={plans.map(({ id }) => id)} />}
      {!isRunning && (
        <ul className={`grid gap-3 ${SIZES[sizeOf(screen)]}`}>
          {plans.map((plan) => (
            <Thumbnail
              key={plan.id}
              plan={plan}
              isPicked={plan === slide}
              onPick={() => (screen.planId = plan.id)}
              onHide={() => board.hide(plan)}
            />
          ))}
        </ul>
      )}
    </div>
  );
});

const sizeOf = ({ size }: SlideShowScreen) =>
  SIZE_OPTIONS.find(({ value }) => value === size)?.value ?? 'medium';

const Settings = observer(function Settings({ screen, plans, board }: Props & { board: SlideShowBoard }) {
  const managers = uniq(compact(plans.map(({ projectManager }) => projectManager)));
  const materials = uniq(plans.flatMap(({ materialTypes }) => materialTypes));

  return (
    <Card>
      <CardBody className="flex flex-wrap items-end gap-3 max-sm:grid max-sm:grid-cols-2">
        <NumberInput
          label="Least tons"
          min={0}
          value={screen.minTons}
          onChange={(tons) => (screen.minTons = tons)}
          className="sm:w-28"
        />
        <Select
          label="Project manager"
          blankLabel="All"
          isClearable
          value={screen.selectedProjectManager}
          options={managers.map(({ id, name }) => ({ value: id, label: name ?? 'Unnamed' }))}
          onChange={(id) => (screen.selectedProjectManager = id)}
        />
        <MultiSelect
          label="Materials"
          blankLabel="All"
          value={splitCommaList(screen.materialTypes)}
          options={materials.map(({ id, displayName }) => ({ value: id, label: displayName ?? 'Unnamed' }))}
          onChange={(ids) => (screen.materialTypes = ids.join(','))}
        />
        <Select
          label="Thumbnails"
          value={sizeOf(screen)}
          options={SIZE_OPTIONS}
          onChange={(size) => (screen.size = size)}
        />
        <Select
          label="Seconds per slide"
          value={String(board.timeoutSecs)}
          options={uniq([...TIMEOUTS, board.timeoutSecs]).map((secs) => ({
            value: String(secs),
            label: String(secs),
          }))}
          onChange={(secs) => (screen.slideShowTimeoutSecs = Number(secs))}
        />
        <Switch
          label="Incidents"
          value={screen.isShowingIncidents}
          onChange={(isShowing) => (screen.isShowingIncidents = isShowing)}
        />
        {board.hiddenIds.length > 0 && (
          <Btn onClick={board.clearHidden}>{`Show ${countOf(board.hiddenIds.length, 'Hidden Plan')}`}</Btn>
        )}
        <Btn
          variant="primary"
          isDisabled={board.plans.length === 0}
          onClick={() => (screen.isSlideShowMode = true)}
        >
          Start Slide Show
        </Btn>
      </CardBody>
    </Card>
  );
});

const Slide = observer(function Slide({ plan: { id, jobName } }: { plan: SummaryPlan }) {
  const monitor = useViewState(PlanMonitor, { planId: id });

  return (
    <section aria-label={jobName ?? 'Plan'} className="grid grid-cols-1 gap-4">
      <h2 className="text-lg font-semibold wrap-anywhere">{jobName}</h2>
      <Loaded from={monitor} empty={{ icon: 'search', title: 'Plan not found' }}>
        {(plan) => (
          <>
            <HeadlineFigures plan={plan} />
            <ProductionChart monitor={monitor} plan={plan} preventRangeSelection />
          </>
        )}
      </Loaded>
    </section>
  );
});

const Incidents = observer(function Incidents({ planIds }: { planIds: readonly string[] }) {
  const incidents = useIncidentsOfPlans(planIds);

  return (
    <Card title="Incidents">
      <LoadedList
        aria-label="Incidents"
        from={incidents}
        empty={{ title: 'No incidents on these plans', isCompact: true }}
      >
        {(incident) => <IncidentListItem incident={incident} namesSubject />}
      </LoadedList>
    </Card>
  );
});

interface ThumbnailProps {
  plan: SummaryPlan;
  isPicked: boolean;
  onPick: () => void;
  onHide: () => void;
}

const Thumbnail = observer(function Thumbnail({ plan, isPicked, onPick, onHide }: ThumbnailProps) {
  const formatDateTime = useFormatDateTime();
  const planned = plan.quantityViaMaterialTypes;
  const name = plan.jobName || 'Unnamed plan';

  return (
    <li
      className={`grid min-w-0 grid-cols-1 content-between gap-2 rounded-card border bg-surface p-3 ${isPicked ? 'border-accent' : ''}`}
    >
      <div className="flex items-start justify-between gap-2">
        <button
          type="button"
          className="min-w-0 cursor-pointer text-left wrap-anywhere"
          aria-pressed={isPicked}
          onClick={onPick}
        >
          <b>{name}</b>
          <span className="block text-xs text-ink-muted">
            {formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) })} ·{' '}
            {formatNumber(plan.tons ?? 0, { precision: 0 })}{' '}
            {planned > 0 ? `of ${countOf(Math.round(planned), 'ton')}` : 'tons'}
          </span>
        </button>
        <Btn size="xs" aria-label={`Hide ${name}`} onClick={onHide}>
          Hide
        </Btn>
      </div>
      {planned > 0 && (
        <ProgressBar
          isLabelHidden
          label={`Progress of ${name}`}
          value={Math.min(100, (100 * (plan.tons ?? 0)) / planned)}
        />
      )}
    </li>
  );
});
