// A form may hold a copy of a list or an object while its record gets newer values. What the user has changed is then
// the difference from that copy, and not from what the record holds when the form is saved.

const origins = new WeakMap<object, object>();
const successors = new WeakMap<object, object>();

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** Says that the user has made `edited` of `origin`, for the save that follows. */
export function madeFrom<Value>(origin: unknown, edited: Value): Value {
  if (isObject(origin) && isObject(edited)) origins.set(edited, origin);
  return edited;
}

export function originOf(edited: unknown): object | undefined {
  const origin = isObject(edited) ? origins.get(edited) : undefined;
  return origin && (successors.get(origin) ?? origin);
}

/** The user has been told what became of the origin, and may now replace it. */
export function renewOrigin(edited: unknown, present: unknown): void {
  const origin = isObject(edited) ? origins.get(edited) : undefined;
  if (origin && isObject(present)) successors.set(origin, present);
}
