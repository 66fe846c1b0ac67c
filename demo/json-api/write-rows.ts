import { isBlank } from '@lib/values/presence';
import type { Row, Values } from '../database/row';
import type { Context } from '../engine/context';
import { invalid } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import type { ResourceType } from '../schema/resource-type';

export function createRow(type: ResourceType, values: Values, rules: RuleBook, context: Context): Row {
  const { all } = rules.of(type);
  const row = context.db.add(type.type, values);

  const isAuthored = type.relationships.has('created-by') && !all.some((entry) => entry.isPublic);
  const defaults = [
    ...all.map((entry) => entry.defaults).toReversed(),
    isAuthored && { 'created-by': context.user },
  ];

  for (const [key, value] of defaults.flatMap((entry) => Object.entries(entry || {}))) {
    const isMissing = type.relationships.has(key) ? !row.one(key) : row.stored[key] == null;
    if (isMissing) row.set({ [key]: value });
  }

  validate(row, rules, context);
  for (const { onCreate } of all) onCreate?.(row, context);
  return row;
}

export function updateRow(row: Row, values: Values, rules: RuleBook, context: Context): void {
  const changes = Object.entries(values).filter(([key, value]) => !holds(row, key, value));
  const previous = Object.fromEntries(changes.map(([key]) => [key, valueOf(row, key)]));

  row.set(Object.fromEntries(changes));
  validate(row, rules, context);
  for (const { onUpdate } of rules.of(row.schema).all) onUpdate?.(row, context, previous);
}

export function deleteRow(row: Row, rules: RuleBook, context: Context): void {
  const { all } = rules.of(row.schema);
  for (const { onDelete } of all) onDelete?.(row, context);

  const dependents = all.flatMap((entry) => entry.dependents ?? []).flatMap((key) => row.many(key));
  row.remove();
  for (const dependent of dependents) deleteRow(dependent, rules, context);
}

function validate(row: Row, rules: RuleBook, context: Context): void {
  const { all } = rules.of(row.schema);

  const blanks = all.flatMap((entry) => entry.required ?? []).filter((key) => isBlank(valueOf(row, key)));
  if (blanks.length > 0) throw invalid(Object.fromEntries(blanks.map((key) => [key, "can't be blank"])));

  for (const entry of all) entry.validate?.(row, context);
}

function valueOf(row: Row, key: string): unknown {
  const relationship = row.schema.relationships.get(key);
  if (!relationship) return row.get(key);
  return relationship.isMany ? row.many(key) : row.one(key);
}

function holds(row: Row, key: string, value: unknown): boolean {
  if (!row.schema.relationships.has(key)) return JSON.stringify(row.get(key)) === JSON.stringify(value);

  const linked = row.many(key);
  return (
    Array.isArray(value) && value.length === linked.length && linked.every((other, at) => other === value[at])
  );
}
