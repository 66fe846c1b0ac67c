import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import type { PlanOwner } from '@features/plans/navigation/plan-owner';
import type { Day } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { LocalSettings } from '@platform/storage/local-settings';
import { JobProductionPlanTemplatesLoader } from './job-production-plan-templates-loader';
import type { TemplatePlan } from './records/template-list';
import { type GroupingKey, GROUPINGS, isGroupingKey, isMeantFor, isValidForQuery } from './template-groups';

const GROUPING_SETTING = 'jobProductionPlanTemplateGrouping';

export interface TemplatesPanelProps extends PlanOwner {
  startOn: Day;
  endOn: Day;
  /** The ids, joined by commas. */
  selectedTemplateIds: string;
  setSelectedTemplateIds: (ids: string) => void;
}

export class TemplatesPanelState extends ViewState<TemplatesPanelProps> {
  @tracked accessor query = '';

  fetchJobProductionPlanTemplatesTask = modelTask(this, function* () {
    const { organizationModelName, organizationId } = this.props;
    const loader = this.use(JobProductionPlanTemplatesLoader);

    return sortBy(yield* loader.reload(organizationModelName, organizationId), 'startOnMin');
  });

  override setUp(): void {
    this.fetchJobProductionPlanTemplatesTask.start();
  }

  /** The templates that are meant for these days and match the search. */
  get templates(): TemplatePlan[] {
    const { startOn, endOn } = this.props;

    return (this.fetchJobProductionPlanTemplatesTask.value ?? []).filter(
      (template) => isMeantFor(template, startOn, endOn) && isValidForQuery(template, this.query.trim()),
    );
  }

  get grouping(): GroupingKey[] {
    const stored = this.use(LocalSettings).getSetting<string>(null, GROUPING_SETTING);

    return (stored == null ? Object.keys(GROUPINGS) : splitCommaList(stored)).filter(isGroupingKey);
  }

  set grouping(keys: readonly GroupingKey[]) {
    this.use(LocalSettings).setSetting(null, GROUPING_SETTING, keys.join(','));
  }

  get selectedTemplateIds(): string[] {
    return uniq(splitCommaList(this.props.selectedTemplateIds).filter(Boolean));
  }

  /** If any of these templates is selected, this deselects all of them. Otherwise, it selects them all. */
  toggleTemplates(ids: readonly string[]): void {
    const chosen = this.selectedTemplateIds;
    const others = chosen.filter((id) => !ids.includes(id));

    this.props.setSelectedTemplateIds(
      (others.length < chosen.length ? others : uniq([...chosen, ...ids])).join(','),
    );
  }

  readonly resetSelectedTemplateIds = (): void => {
    this.props.setSelectedTemplateIds('');
  };
}
