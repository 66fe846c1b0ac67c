import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import type { QcReportMaterial, QcReportPlan, QcReportRequirement } from './records/qc-report-records';

export interface RequirementRow {
  plan: QcReportPlan;
  material: QcReportMaterial;
  requirement: QcReportRequirement;
}

/** One row for each requirement of each of the plans' materials. */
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

const KEYS = {
  startOn: ({ plan }: RequirementRow) => formatDay(plan.startOn, 'dddd, MMMM D'),
  qcType: ({ requirement }: RequirementRow) => requirement.qualityControlClassification?.name ?? '',
};

/** By day, by type, or by both. Whichever is picked first, the day leads the heading. */
export function groupedRows(
  rows: readonly RequirementRow[],
  groupings: readonly string[],
): (readonly [heading: string, rows: readonly RequirementRow[]])[] {
  const keys = (['startOn', 'qcType'] as const).filter((key) => groupings.includes(key));
  if (keys.length === 0) return [['', rows]];

  return [...groupToMap(rows, (row) => keys.map((key) => KEYS[key](row)).join(' | '))];
}
