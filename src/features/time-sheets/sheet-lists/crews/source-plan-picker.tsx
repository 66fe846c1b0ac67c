import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { sortByDescending } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Plan = RecordOf<'job-production-plan'>;

const EARLIER_RUNS = 3;
const LISTING = { include: 'planner,customer,broker', sort: '-start-on' };

interface Props {
  plan: Plan;
  isShowing: boolean;
  setIsShowing: (isShowing: boolean) => void;
  /** Opens the picker by itself when the page is opened, if the plan's project has templates with a crew. */
  shouldShowOnVisit?: boolean;
  onSelectPlan: (plan: Plan) => void;
}

function templatesFor(plan: Plan, filter: object = {}) {
  return plan.use(QueryAll).perform('job-production-plan', {
    ...LISTING,
    filter: { ...filter, 'has-crew-requirements': true, 'is-template': true, customer: plan.customerId },
  });
}

class FirstVisit extends ViewState<Props> {
  override setUp(): void {
    if (this.props.shouldShowOnVisit) this.showTask.start();
  }

  private readonly showTask = task(this, function* (): Flow {
    const { plan, setIsShowing } = this.props;
    const { projectId: project } = plan;
    const templates = project ? yield* orIfFailed(templatesFor(plan, { project }), []) : [];

    if (templates.length > 0) setIsShowing(true);
  });
}

/** Offers the latest runs of the plan's project, and the templates that have a crew. */
export const SourcePlanPicker = observer(function SourcePlanPicker(props: Props) {
  useViewState(FirstVisit, props);

  return props.isShowing && <SourcePlanDialog {...props} />;
});

const SourcePlanDialog = observer(function SourcePlanDialog({ plan, setIsShowing, onSelectPlan }: Props) {
  const formatWhen = useFormatWhen();
  const queryAll = useService(QueryAll);
  const [wantsAllTemplates, setWantsAllTemplates] = useState(false);

  const sources = useComputedTask([plan.id, wantsAllTemplates], function* () {
    const { projectId: project } = plan;
    const earlier = project
      ? yield* queryAll.perform('job-production-plan', {
          ...LISTING,
          filter: {
            project,
            status: APPROVED_STATUSES.text,
            start_on_max: plan.startOn,
            'not-id': plan.id,
            'has-crew-requirements': true,
          },
          page: { limit: EARLIER_RUNS },
          loadSinglePage: true,
        })
      : [];
    const ofProject = project && !wantsAllTemplates ? yield* templatesFor(plan, { project }) : [];

    return {
      previouslyRunJobs: sortByDescending(earlier, 'startOn'),
      templates: ofProject.length > 0 ? ofProject : yield* templatesFor(plan),
      isShowingAllTemplates: ofProject.length === 0,
    };
  });

  const listOf = (plans: readonly Plan[]) =>
    plans.length === 0 ? (
      <EmptyState isCompact title="None with a crew" />
    ) : (
      <List>
        {plans.map((each) => (
          <ListItem
            key={each.id}
            title={(each.isTemplate && each.templateName) || each.jobName}
            subtitle={joinPresent(
              [!each.isTemplate && formatWhen(each.startOn), each.jobNumber, each.planner?.name],
              ' · ',
            )}
            onClick={() => onSelectPlan(each)}
          />
        ))}
      </List>
    );

  return (
    <Dialog isDismissable title="Copy Time Sheets From" onClose={() => setIsShowing(false)}>
      <Loaded from={sources}>
        {({ previouslyRunJobs, templates, isShowingAllTemplates }) => (
          <div className="grid grid-cols-1 gap-4">
            {plan.projectId && <Card title="Earlier Plans">{listOf(previouslyRunJobs)}</Card>}
            <Card
              title="Templates"
              actions={
                !isShowingAllTemplates && <Btn onClick={() => setWantsAllTemplates(true)}>Show All</Btn>
              }
            >
              {listOf(templates)}
            </Card>
          </div>
        )}
      </Loaded>
    </Dialog>
  );
});
