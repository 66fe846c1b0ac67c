import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { isObject } from '@lib/values/objects';
import { compact, type Maybe } from '@lib/values/presence';

interface NamedShift {
  jobProductionPlanJobName: Maybe<string>;
  jobProductionPlanJobNumber: Maybe<string>;
}

/** "Elm Street | 2041 | 3 shifts", for each job. */
export function groupByJob(shifts: readonly Maybe<NamedShift>[]): string[] {
  const groups = groupToMap(compact(shifts), (shift) => shift.jobProductionPlanJobName);

  return sortBy([...groups], ([name]) => name).map(([name, group]) =>
    joinPresent([name, group[0]?.jobProductionPlanJobNumber, countOf(group.length, 'shift')], ' | '),
  );
}

/**
 * Returns the messages of a dispatch's results. A result without a message is shown as JSON, because the server may send any
 * shape.
 */
export function fulfillmentMessages(results: unknown): string[] {
  return [results ?? []].flat().map((result: unknown) => {
    const message = isObject(result) ? (result.message ?? result) : result;
    return typeof message === 'string' ? message : JSON.stringify(message);
  });
}
