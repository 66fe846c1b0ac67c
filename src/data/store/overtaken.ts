import type { ErrorObject } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { Field } from '@core/store/record-schema';
import { isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { isPresent } from '@lib/values/presence';

const OVERTAKEN = 'overtaken';

/** Longer values, such as a transcript, would hide the rest of the message. */
const LONGEST_SHOWN = 1000;

/** Show prices and amounts exactly as the colleague entered them. */
const EXACT = { format: '0,0.[000000]' };

/** A record's name is the first of these fields that has a value. */
const NAMES = ['displayName', 'name', 'companyName', 'title', 'number'];

/** Writes a saved value as text, for the message that a colleague has changed it. */
export class SavedTexts extends Service {
  of(node: RecordNode, field: Field): string | undefined {
    if (field.kind !== 'attribute') {
      const [linked] = nodesOf(node.savedLink(field));
      return NAMES.map((name) => linked?.record && this.textOf(Reflect.get(linked.record, name))).find(
        isPresent,
      );
    }

    const value = node.savedValue(field);
    return value instanceof Date ? node.record && this.timeOf(value, node.record) : this.textOf(value);
  }

  /** The application overrides this, because it knows in which time zone to show the time. */
  protected timeOf(_time: Date, _record: object): string | undefined {
    return undefined;
  }

  private textOf(value: unknown): string | undefined {
    if (typeof value === 'number') return formatNumber(value, EXACT);
    if (typeof value !== 'string' || !isPresent(value) || value.length > LONGEST_SHOWN) return undefined;
    if (isValidIsoDate(value)) return formatDay(value);
    return /^[a-z]+(_[a-z]+)*$/.test(value) ? formatKey(value) : value.trim();
  }
}

/** The error for a save that would replace a colleague's value which the user has not seen. `theirs` is that value. */
export function overtakenError({ wireKey }: Field, theirs: string | undefined): ErrorObject {
  const advice = theirs
    ? `It now reads:\n“${theirs}”\nSave once more to put yours in its place.`
    : 'Open it again to see their change, or save once more to put yours in its place.';

  return {
    status: '409',
    code: OVERTAKEN,
    detail: `${wireKey} - Somebody else has changed this meanwhile. ${advice}`,
  };
}

export function isOvertaken({ code }: ErrorObject): boolean {
  return code === OVERTAKEN;
}
