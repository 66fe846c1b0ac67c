import { useComputedTask } from '@core/views/use-computed-task';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { CUSTOMER } from '@session/navigation/perspectives';
import { AlertBox, type AlertBoxProps } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef } from 'react';
import type { ChangeSet } from './change-kinds';
import { followChangeSet } from './follow-change-set';

interface Props {
  changeSet: ChangeSet;
  /** True if the user has edited the form since this dry run. */
  isOutdated: boolean;
  /** Whether the client's own checks are still running. */
  isChecking?: boolean;
  /** Effects that the server allows, but that the user should know before applying the changes. */
  warnings?: readonly string[];
  actions: ReactNode;
}

function verdictOf(
  { results, shouldPersist, didPersist }: ChangeSet,
  isOutdated: boolean,
  warnings: readonly string[],
): AlertBoxProps {
  const plans = countOf(results.length, 'plan');
  const refused = results.filter((result) => !result.is_valid).length;

  if (isOutdated)
    return { title: 'This dry run is out of date', children: 'Run it again to try your edits.' };
  if (results.length === 0) return { title: 'No plans match', children: 'Widen the dates or the filters.' };
  if (didPersist) return { tone: 'green', title: `The changes were applied to ${plans}` };
  if (refused === 0 && warnings.length > 0)
    return {
      tone: 'yellow',
      title: `Dry run: ${plans} passed, but look at this first`,
      children: (
        <ul>
          {warnings.map((warning) => (
            <li key={warning}>{warning}</li>
          ))}
        </ul>
      ),
    };
  if (refused === 0)
    return { tone: 'blue', title: `Dry run: ${plans} passed`, children: 'Nothing has changed yet.' };

  return {
    tone: 'red',
    title: `${refused} of ${plans} cannot be changed`,
    children: shouldPersist ? 'The changes were not applied.' : 'Leave them out, or adjust the changes.',
  };
}

export const ChangeSetResult = observer(function ChangeSetResult({
  changeSet,
  isOutdated,
  isChecking = false,
  warnings = [],
  actions,
}: Props) {
  const formatWhen = useFormatWhen();
  const plans = useComputedTask(changeSet.id, () => followChangeSet(changeSet));

  const section = useRef<HTMLElement>(null);
  const { isLoading } = plans;
  useEffect(() => {
    section.current?.scrollIntoView({ behavior: 'smooth', block: isLoading ? 'nearest' : 'start' });
  }, [isLoading]);

  const waiting = (
    <p className="flex items-center justify-center gap-2 p-8 text-ink-muted">
      <Spinner /> {changeSet.shouldPersist ? 'Changing the plans…' : 'Trying the changes…'}
    </p>
  );

  return (
    <section ref={section} aria-label="Result" className="grid scroll-mt-20 grid-cols-1 gap-3">
      <Loaded
        from={isChecking ? { value: undefined, isLoading: true, errors: [], retry: plans.retry } : plans}
        skeleton={waiting}
      >
        {(byId) => {
          const rows = changeSet.results.map((result) => {
            const id = String(result.job_production_plan_id);
            return { ...result, id, plan: byId.get(id) };
          });

          return (
            <>
              <AlertBox role="alert" {...verdictOf(changeSet, isOutdated, warnings)} actions={actions} />

              {rows.length > 0 && (
                <List size="sm">
                  {sortBy(rows, 'is_valid', (row) => row.plan?.startOn).map(({ id, plan, ...result }) => (
                    <ListItem
                      key={id}
                      link={{
                        to: `${CUSTOMER}.job-production-plans.show`,
                        params: { customer_id: changeSet.customerId ?? '', job_production_plan_id: id },
                      }}
                      title={joinPresent([plan?.jobNumber, plan?.jobName], ' · ') || 'Plan'}
                      subtitle={(result.is_valid ? result.changes : result.errors)?.join(' · ')}
                      tone={result.is_valid ? undefined : 'red'}
                      aside={
                        <>
                          {!result.is_valid && <Badge tone="red">Refused</Badge>}
                          {formatWhen(plan?.startOn)}
                        </>
                      }
                    />
                  ))}
                </List>
              )}
            </>
          );
        }}
      </Loaded>
    </section>
  );
});
