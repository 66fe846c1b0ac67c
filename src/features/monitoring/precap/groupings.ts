import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { capitalize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import type { PrecapMaterial } from './records/precap-records';

interface Grouping {
  label: string;
  /** Rows with the same key form a group. If two records may have the same name, the key is the record. */
  key: (row: PrecapMaterial) => unknown;
  name: (row: PrecapMaterial) => Maybe<string>;
}

const byText = (label: string, name: Grouping['name']): Grouping => ({ label, name, key: name });

export const GROUPINGS = {
  material: {
    label: 'Material',
    key: (row) => row.materialType,
    name: (row) => row.materialType?.displayName,
  },
  baseMaterial: byText('Kind of material', (row) => row.materialType?.baseQualifiedName),
  materialSupplier: {
    label: 'Supplier',
    key: (row) => row.materialSite?.materialSupplier,
    name: (row) => row.materialSite?.materialSupplier?.companyName,
  },
  materialSite: {
    label: 'Material site',
    key: (row) => row.materialSite,
    name: (row) => row.materialSite?.name,
  },
  date: {
    label: 'Day',
    key: (row) => row.jobProductionPlan?.startOn,
    name: (row) => formatDay(row.jobProductionPlan?.startOn, 'ddd, MMM D'),
  },
  window: byText('Day or night', (row) => capitalize(row.jobProductionPlan?.window)),
  customer: {
    label: 'Customer',
    key: (row) => row.jobProductionPlan?.customer,
    name: (row) => row.jobProductionPlan?.customer?.companyName,
  },
  segment: byText('Internal or external', (row) => capitalize(row.jobProductionPlan?.customer?.segment)),
  project: { label: 'Project', key: (row) => row.project, name: (row) => row.project.label },
  projectManager: {
    label: 'Project manager',
    key: (row) => row.projectManager,
    name: (row) => row.projectManager.label,
  },
  planner: { label: 'Planner', key: (row) => row.planner, name: (row) => row.planner.label },
  status: byText('Status', (row) => formatKey(row.jobProductionPlan?.status)),
  foremen: byText('Foremen', (row) => (row.planHasForemen ? 'With a foreman' : 'Without a foreman')),
} satisfies Record<string, Grouping>;

export type GroupingKey = keyof typeof GROUPINGS;

export const isGrouping = (text: string): text is GroupingKey => Object.hasOwn(GROUPINGS, text);
