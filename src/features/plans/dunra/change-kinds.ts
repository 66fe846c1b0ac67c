import type { RecordOf } from '@core/store/record-types';

export type ChangeSet = RecordOf<'job-production-plan-change-set'>;

interface ChangeKind {
  label: string;
  /** The required fields. A replacement needs the old and the new value. */
  fields: readonly (keyof ChangeSet)[];
  optional?: readonly (keyof ChangeSet)[];
}

/** The changes that a change set can make, with their fields. */
export const CHANGE_KINDS = {
  startOn: {
    label: 'Start date',
    fields: ['changeNewDaysOffset'],
    optional: ['changeNewOffsetSkipSaturdays', 'changeNewOffsetSkipSundays'],
  },
  jobNumber: { label: 'Job number', fields: ['changeJobNumberNew'] },
  status: { label: 'Status', fields: ['changeNewStatus'] },
  planner: { label: 'Planner', fields: ['changeNewPlannerId'], optional: ['changeNewPlannerNullify'] },
  inspector: { label: 'Inspector', fields: ['changeOldInspectorId', 'changeNewInspectorId'] },
  materialSite: { label: 'Material site', fields: ['changeOldMaterialSiteId', 'changeNewMaterialSiteId'] },
  materialType: { label: 'Material type', fields: ['changeOldMaterialTypeId', 'changeNewMaterialTypeId'] },
  costCode: { label: 'Cost code', fields: ['changeOldCostCodeId', 'changeNewCostCodeId'] },
  qualityControl: {
    label: 'Quality control',
    fields: [
      'changeOldJppMaterialTypeQualityControlClassificationId',
      'changeNewJppMaterialTypeQualityControlClassificationId',
    ],
  },
  scheduleLock: { label: 'Schedule lock', fields: ['changeNewIsScheduleLocked'] },
} as const satisfies Record<string, ChangeKind>;

export type ChangeName = keyof typeof CHANGE_KINDS;

export const CHANGE_NAMES = Object.keys(CHANGE_KINDS) as ChangeName[];

export function fieldsOfChange(name: ChangeName): (keyof ChangeSet)[] {
  const { fields, optional = [] }: ChangeKind = CHANGE_KINDS[name];

  return [...fields, ...optional];
}
