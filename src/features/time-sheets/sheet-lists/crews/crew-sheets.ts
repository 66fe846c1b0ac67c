import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all, allSettled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { openTimeSheetForm } from '@features/time-sheets/sheet-form/open-time-sheet-form';
import { loadProjectCosts } from '@features/time-sheets/sheet-form/project-costs';
import type { TimeSheetForm } from '@features/time-sheets/sheet-form/time-sheet-form';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { WORKED_STATUSES } from '@records/plans/status/plan-statuses';
import { OpenSheet } from '../bulk/open-sheets';

export type Requirement = RecordOf<'crew-requirement'>;

const LINE_ITEMS = 'time-sheet.time-sheet-line-items';

export const REQUIREMENT_INCLUDES = [
  'resource',
  'resource-classification',
  'job-production-plan.customer',
  'time-sheet.time-sheet-cost-code-allocation',
  'time-sheet.time-sheet-no-shows.changed-by',
  'time-sheet.file-attachments',
  `${LINE_ITEMS}.cost-code`,
  `${LINE_ITEMS}.project-cost-classification`,
  `${LINE_ITEMS}.time-sheet-line-item-classification`,
];

export function takesTimeSheets(plan: Maybe<RecordOf<'job-production-plan'>>): boolean {
  return Boolean(plan?.isTemplate) || WORKED_STATUSES.has(plan?.status);
}

export function nameOf({ resource, classificationName }: Requirement): string {
  return resource?.nickname || joinPresent(['Unassigned', classificationName], ' ');
}

export function matchesSearch(
  { resource, jobProductionPlan: plan }: Requirement,
  searchText: string,
): boolean {
  const text = searchText.trim();
  const searched = resource
    ? [joinPresent([resource.nickname, resource.externalId], ' '), plan?.jobName, plan?.jobNumber]
    : [];

  return !text || searched.some((each) => containsText(each, text));
}

function formOf(requirement: Requirement): Flow<TimeSheetForm> {
  return openTimeSheetForm(requirement.app, {
    timeSheet: requirement.timeSheet,
    subjectId: requirement.id,
    subjectModelName: 'crew-requirement',
    startAt: requirement.expectedStartAt,
    endAt: requirement.expectedEndAt,
    timeZoneId: requirement.timeZoneId,
  });
}

/** Loads the machines that these laborers run. New lines of their sheets begin with them. */
function* loadMachines(requirements: readonly Requirement[]): Flow {
  yield* allSettled(
    requirements.flatMap((each) =>
      each.isA('labor-requirement') ? [each.load('equipmentRequirements')] : [],
    ),
  );
}

/** Opens the forms of some people and machines of a plan, with the cost items and actuals to which their lines refer. */
export function* openCrewSheets(
  plan: RecordOf<'job-production-plan'>,
  requirements: readonly Requirement[],
): Flow<OpenSheet[]> {
  const choices = {
    plans: [plan],
    brokerId: plan.customer?.brokerId,
    ...(plan.projectId ? yield* loadProjectCosts(plan) : {}),
  };
  yield* orIfFailed(loadMachines(requirements), undefined);
  const sheets: OpenSheet[] = [];

  for (const requirement of requirements) {
    sheets.push(
      new OpenSheet(
        requirement.id,
        joinPresent([nameOf(requirement), requirement.classificationName], ' · '),
        yield* formOf(requirement),
        choices,
      ),
    );
  }

  return sheets;
}

/**
 * Copies the lines that the same laborer or machine had, in the same role, on another plan. Returns the sheets for which that plan
 * has no hours. They stay as they are, even if they hold hours from a plan that the user has picked by mistake.
 */
export function* cloneTimeSheetsFromSourcePlan(
  app: App,
  sheets: readonly OpenSheet[],
  sourcePlanId: string,
): Flow<OpenSheet[]> {
  const sources = yield* app.use(QueryAll).perform('crew-requirement', {
    filter: { job_production_plan: sourcePlanId },
    only: ({ jobProductionPlanId }) => jobProductionPlanId === sourcePlanId,
    include: [
      'job-production-plan',
      'resource',
      'resource-classification',
      'project-cost-classification',
      'project-cost-classification.parent',
      'time-sheet',
      LINE_ITEMS,
      `${LINE_ITEMS}.project-cost-classification`,
      `${LINE_ITEMS}.project-cost-classification.parent`,
      `${LINE_ITEMS}.cost-code`,
      `${LINE_ITEMS}.equipment-requirement`,
      `${LINE_ITEMS}.time-sheet-line-item-classification`,
    ],
  });
  const unchanged = new Set(sheets);
  const pairs = sheets.flatMap((sheet) => {
    const target = sheet.form.subject;
    if (!target?.isA('crew-requirement')) return [];

    const source = sources.find(
      (each) =>
        each.resource === target.resource && each.resourceClassification === target.resourceClassification,
    );

    return source ? [{ sheet, target, source }] : [];
  });

  for (const { sheet, source } of pairs) {
    const { form } = sheet;
    // Somebody who did not come today gets no hours of another day.
    if (form.timeSheet?.peek('timeSheetNoShows').length) continue;

    const copies = (yield* formOf(source)).cloneLineItems(form);
    // The proposed hours stay if there are none to copy: the person did not come to the other plan, or it is a template without
    // time sheets.
    if (!copies.some(({ endAt }) => endAt)) continue;
    form.replaceLineItems(copies);
    unchanged.delete(sheet);
  }

  yield* all(
    pairs
      .filter(
        ({ target, source }) => !target.projectCostClassificationId && source.projectCostClassificationId,
      )
      .map(({ target, source }) =>
        trySave(target, { projectCostClassificationId: source.projectCostClassificationId }),
      ),
  );

  return [...unchanged].filter(({ form }) => form.keptLineItems.length > 0);
}
