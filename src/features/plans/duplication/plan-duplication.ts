import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { allSettled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { planningBoardLink } from '@features/plans/navigation/day-links';
import {
  JobProductionPlanTemplatesLoader,
  TEMPLATE_INCLUDES,
  TEMPLATE_PLAN,
} from '@features/plans/templates/job-production-plan-templates-loader';
import type { TemplatePlan } from '@features/plans/templates/records/template-list';
import type { Day } from '@lib/dates/day';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { DayChoice } from './day-choice';
import { DuplicationDefaults } from './duplication-defaults';

export interface PlanDuplicationProps {
  /** The choices in the form. This record is never saved, because each day gets a copy of its own. */
  duplication: RecordOf<'job-production-plan-duplication'>;
  customerId: string;
  templateId: string;
  onTemplateChange: (id: string) => void;
}

/** Copies a plan or a template to the chosen days. Days that were refused stay selected. */
export class PlanDuplication extends ViewState<PlanDuplicationProps & { days: DayChoice }> {
  @tracked accessor failedDays: readonly Day[] = [];
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  fetchJobProductionPlanTemplatesTask = modelTask(this, function* () {
    const loader = this.use(JobProductionPlanTemplatesLoader);

    return yield* loader.fetchTemplatesForOrganization.perform('customer', this.props.customerId);
  });

  /** Loads the plan that the address names. It may be missing in the list, because it need not be a template. */
  fetchSelectedJobProductionPlanTemplateTask = modelTask(this, function* () {
    const { templateId } = this.props;
    if (!templateId) return null;

    return yield* this.use(Store).find(TEMPLATE_PLAN, templateId, {
      include: TEMPLATE_INCLUDES,
      reload: true,
    });
  });

  override setUp(): void {
    this.fetchJobProductionPlanTemplatesTask.start();
    this.watch(
      () => this.props.templateId,
      () => this.fetchSelectedJobProductionPlanTemplateTask.start(),
    );
  }

  get selectedJobProductionPlanTemplate(): TemplatePlan | null {
    return this.fetchSelectedJobProductionPlanTemplateTask.value ?? null;
  }

  get jobProductionPlanTemplateOptions(): TemplatePlan[] {
    const templates = this.fetchJobProductionPlanTemplatesTask.value ?? [];

    return uniq(compact([...templates, this.selectedJobProductionPlanTemplate]));
  }

  get isCopyingAssignments(): boolean {
    const { skipLaborRequirementsResource, skipEquipmentRequirementsResource } = this.props.duplication;

    return !skipLaborRequirementsResource || !skipEquipmentRequirementsResource;
  }

  saveDuplicatedPlanTask = task(this, { policy: 'drop' }, function* (): Flow {
    const days = this.props.days.effectiveSelectedDays;
    const outcomes = yield* allSettled(days.map((day) => this.duplicateTo(day)));

    const copies = outcomes.flatMap((outcome) => (outcome.state === 'succeeded' ? [outcome.value] : []));
    const failures = outcomes.flatMap((outcome) => (outcome.state === 'failed' ? [outcome.error] : []));

    this.failedDays = days.filter((_, index) => outcomes[index]?.state !== 'succeeded');
    this.serverErrors = uniqBy(errorObjectsOf(failures), 'detail');

    if (copies.length > 0) this.use(FlashMessages).success(`Duplicated to ${countOf(copies.length, 'day')}`);

    // Only the refused days stay selected. Otherwise another try would copy the plan twice.
    if (this.failedDays.length > 0) this.props.days.setSelectedDays(this.failedDays);
    else this.show(compact(copies.map((copy) => copy.derivedJobProductionPlanId)), days);
  });

  /** Tries again without people and machines. Usually one of them is booked elsewhere that day. */
  readonly duplicateWithoutCopyAssignments = (): void => {
    this.props.duplication.skipLaborRequirementsResource = true;
    this.props.duplication.skipEquipmentRequirementsResource = true;
    this.saveDuplicatedPlanTask.start();
  };

  private duplicateTo(startOn: Day) {
    const { duplication, templateId } = this.props;

    return saveValues(
      this.use(DuplicationDefaults).newCopy(startOn, templateId),
      {
        skipJobScheduleShifts: duplication.skipJobScheduleShifts,
        skipJobProductionPlanSegments: duplication.skipJobProductionPlanSegments,
        skipLaborRequirementsResource: duplication.skipLaborRequirementsResource,
        skipEquipmentRequirementsResource: duplication.skipEquipmentRequirementsResource,
      },
      { include: 'derived-job-production-plan' },
    );
  }

  private show([planId, ...otherIds]: string[], [firstDay = '', ...otherDays]: Day[]): void {
    this.use(Router).navigate(
      planId && otherIds.length === 0
        ? { to: '~job-production-plans.show', params: { job_production_plan_id: planId } }
        : planningBoardLink(firstDay, otherDays.at(-1)),
    );
  }
}
