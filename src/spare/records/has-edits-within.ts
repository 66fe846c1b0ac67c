import { BaseModel } from '@data/records/base-model';

/**
 * Whether a record or one of these related records has unsaved edits: `hasEditsWithin(plan, ['jobSite'])`. Use it for a form that
 * edits both, because the edits of a job site are not edits of the plan.
 */
export function hasEditsWithin(record: BaseModel, relationships: readonly string[]): boolean {
  const related = relationships.map((name) => record.getValue(name));

  return [record, ...related].some(
    (each) => each instanceof BaseModel && each.hasDirtyAttributesOrRelationships,
  );
}
