import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import type { Option } from '@ui/selects/option';
import type { QcReportMaterial, QcReportPlan, QcReportRequirement } from './records/qc-report-records';

export interface RequirementRow {
  plan: QcReportPlan;
  material: QcReportMaterial;
  requirement: QcReportRequirement;
}

/** Returns a row for each requirement of each material of the plans. */
export function requirementRows(plans: readonly QcReportPlan[]): RequirementRow[] {
  return plans.flatMap((plan) =>
    plan.jobProductionPlanMaterialTypes.flatMap((material) =>
      material.jobProductionPlanMaterialTypeQualityControlRequirements.map((requirement) => ({
        plan,
        material,
        requirement,
      })),
    ),
  );
}

type Choice = readonly [id: Maybe<string>, label: Maybe<string>];

/**
 * The id and the name that each filter finds in a row. A job site and a material site may have the same id, so their ids get a
 * letter.
 */
const CHOICES = {
  customers: ({ plan }: RequirementRow): Choice[] => [[plan.customerId, plan.customer?.companyName]],
  projectManagers: ({ plan }: RequirementRow): Choice[] => [
    [plan.projectManagerId, plan.projectManager?.name],
  ],
  sites: ({ plan: { jobSite }, material: { materialSite } }: RequirementRow): Choice[] => [
    [jobSite && `${jobSite.id}-J`, jobSite?.name],
    [materialSite && `${materialSite.id}-M`, materialSite?.name],
  ],
  materialTypes: ({ material }: RequirementRow): Choice[] => [
    [material.materialTypeId, material.displayName],
  ],
};

export type RowFilter = keyof typeof CHOICES;

export const ROW_FILTERS = Object.keys(CHOICES) as RowFilter[];

export function choicesIn(rows: readonly RequirementRow[], filter: RowFilter): Option<string>[] {
  const options = rows
    .flatMap(CHOICES[filter])
    .flatMap(([value, label]) => (value ? { value, label: label ?? value } : []));

  return sortBy(uniqBy(options, 'value'), 'label');
}

/** Whether a row passes a filter. If nothing is chosen, every row passes. */
export function isAmong(row: RequirementRow, filter: RowFilter, chosen: readonly string[]): boolean {
  return chosen.length === 0 || CHOICES[filter](row).some(([id]) => !!id && chosen.includes(id));
}

const KEYS = {
  startOn: ({ plan }: RequirementRow) => formatDay(plan.startOn, 'dddd, MMMM D'),
  qcType: ({ requirement }: RequirementRow) => requirement.qualityControlClassification?.name ?? '',
};

/** Groups the rows by day, by type, or by both. The heading then has both: "Monday, May 4 | Density". */
export function groupedRows(
  rows: readonly RequirementRow[],
  groupings: readonly string[],
): (readonly [heading: string, rows: readonly RequirementRow[]])[] {
  const keys = (['startOn', 'qcType'] as const).filter((key) => groupings.includes(key));
  if (keys.length === 0) return [['', rows]];

  return [...groupToMap(rows, (row) => keys.map((key) => KEYS[key](row)).join(' | '))];
}
