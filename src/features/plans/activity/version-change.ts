import { yesNo } from '@lib/labels/value-labels';
import { camelize, decamelize, humanize, titleize } from '@lib/text/casing';
import { isBlank } from '@lib/values/presence';

/** An edit of a record, as the server's `version_changes` lists it. */
export interface VersionChange {
  readonly id: number | string;
  readonly event?: string;
  readonly at?: string;
  /** Empty for an automatic change. */
  readonly user?: { readonly name?: string | null } | null;
  readonly changes?: Readonly<Record<string, readonly [before: unknown, after: unknown]>> | null;
}

export interface ChangedField {
  label: string;
  before: string;
  after: string;
}

const BOOKKEEPING = ['id', 'created_at', 'updated_at'];
const INSTANT = /^\d{4}-\d\d-\d\dT\d\d:\d\d/;

/** Returns the changed fields with their old and new values. `format` turns a time into text. */
export function changedFieldsOf({ changes }: VersionChange, format: (at: string) => string): ChangedField[] {
  return Object.entries(changes ?? {})
    .filter(([key]) => !BOOKKEEPING.includes(key))
    .map(([key, [before, after]]) => {
      const isLink = key.endsWith('_id');
      const read = (value: unknown) =>
        isLink && typeof value === 'number' ? `#${value}` : textOf(value, format);

      return {
        label: isLink ? getHumanizedRelationName(camelize(key.replace(/_id$/, ''))) : humanize(key),
        before: read(before),
        after: read(after),
      };
    });
}

/**
 * Returns a relationship's name in words, without the plan's prefix: "jobProductionPlanMaterialTypes" gives "Material Types".
 */
function getHumanizedRelationName(name: string): string {
  const words = decamelize(name.replace('jobProductionPlan', '') || 'plan');

  return titleize(humanize(words));
}

function textOf(value: unknown, format: (at: string) => string): string {
  if (typeof value === 'boolean') return yesNo(value);
  if (isBlank(value)) return '';
  if (typeof value !== 'string') return JSON.stringify(value);

  return INSTANT.test(value) ? format(value) : value;
}
