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

const byRecord = (
  label: string,
  recordOf: (row: PrecapMaterial) => Maybe<{ readonly label: Maybe<string> }>,
): Grouping => ({ label, key: recordOf, name: (row) => recordOf(row)?.label });

export const GROUPINGS = {
  material: { label: 'Material', key: (row) => row.materialType, name: (row) => row.displayName },
  baseMaterial: byText('Kind of material', (row) => row.baseQualifiedName),
  materialSupplier: byRecord('Supplier', (row) => row.materialSupplier),
  materialSite: byRecord('Material site', (row) => row.materialSite),
  date: { label: 'Day', key: (row) => row.date, name: (row) => formatDay(row.date, 'ddd, MMM D') },
  window: byText('Day or night', (row) => capitalize(row.window)),
  customer: byRecord('Customer', (row) => row.customer),
  segment: byText('Internal or external', (row) => capitalize(row.segment)),
  project: byRecord('Project', (row) => row.project),
  projectManager: byRecord('Project manager', (row) => row.projectManager),
  planner: byRecord('Planner', (row) => row.planner),
  status: byText('Status', (row) => formatKey(row.status)),
  foremen: byText('Foremen', (row) => (row.planHasForemen ? 'With a foreman' : 'Without a foreman')),
} satisfies Record<string, Grouping>;

export type GroupingKey = keyof typeof GROUPINGS;

export const isGrouping = (text: string): text is GroupingKey => Object.hasOwn(GROUPINGS, text);
