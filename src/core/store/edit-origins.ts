// A form may hold a copy of a list, an object or a text while its record gets newer values. What the user has changed is
// then the difference from that copy, and not from what the record holds when the form is saved.

interface TextEdit {
  origin: unknown;
  edited: unknown;
}

const origins = new WeakMap<object, object>();
/** By record and field, since equal texts cannot be told apart. */
const textEdits = new WeakMap<object, Map<string, TextEdit>>();

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** Says that the user has made `edited` of `origin`, for the save that follows. */
export function madeFrom<Value>(origin: unknown, edited: Value): Value {
  if (isObject(origin) && isObject(edited)) origins.set(edited, origin);
  return edited;
}

/** Says the same of a field of `record`, whose value may also be a text. */
export function fieldMadeFrom(record: object, name: string, origin: unknown, edited: unknown): void {
  madeFrom(origin, edited);
  if (origin === undefined || typeof (edited || origin) !== 'string') return;

  const edits = textEdits.get(record) ?? new Map<string, TextEdit>();
  textEdits.set(record, edits.set(name, { origin, edited }));
}

/** What the value that is being written into a field was made from; undefined when nobody has said so. */
export function takeOrigin(record: object | undefined, name: string, edited: unknown): unknown {
  const edits = record && textEdits.get(record);
  const edit = edits?.get(name);
  edits?.delete(name);

  if (edit && (edit.edited ?? null) === (edited ?? null)) return edit.origin;
  return isObject(edited) ? origins.get(edited) : undefined;
}
