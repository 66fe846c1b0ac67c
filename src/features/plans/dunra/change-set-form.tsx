import { isOutage } from '@core/errors/server-error';
import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { ChangeFields } from './change-fields';
import type { ChangeSet } from './change-kinds';
import { rulesOf, valuesOf } from './change-set-draft';
import { ChangeSetDrafts } from './change-set-drafts';
import { ChangeSetResult } from './change-set-result';
import { ScopeFields } from './scope-fields';

/** Changes are applied only as they were tried: editing the form after a dry run asks for another. */
export const ChangeSetForm = observer(function ChangeSetForm({ customerId }: { customerId: string }) {
  const store = useService(Store);
  const confirm = useService(Confirm);

  const drafts = useService(ChangeSetDrafts);
  const draft = drafts.forCustomer(customerId);
  const values = valuesOf(draft);
  const last = drafts.lastAttempts.get(customerId);

  function* run(shouldPersist: boolean) {
    const changeSet = store.create('job-production-plan-change-set', { customerId, shouldPersist });

    drafts.lastAttempts.set(customerId, { changeSet: yield* saveValues(changeSet, values), values });
  }

  function* apply(tried: ChangeSet) {
    try {
      yield* run(true);
    } catch (failure) {
      // Without a response the plans may have changed all the same. Only another dry run tells.
      if (isOutage(failure)) drafts.lastAttempts.set(customerId, { changeSet: tried, values: {} });
      throw failure;
    }
  }

  const form = useForm({ model: draft, rules: rulesOf, isNew: false, submit: () => run(false) });

  const applyTask = useTask({ policy: 'drop', captureErrors: true }, function* (tried: ChangeSet) {
    const isConfirmed = yield* confirm.ask({
      title: `Change ${countOf(tried.results.length, 'plan')}?`,
      message: 'This cannot be undone.',
      confirmLabel: 'Apply Changes',
    });

    if (isConfirmed) yield* drafts.applyTask.performUnlinked(() => apply(tried));
  });

  const dryRun = last?.changeSet.shouldPersist ? undefined : last?.changeSet;
  const isOutdated = !!dryRun && !isSameValue(values, last?.values);
  const canApply = !!dryRun?.isEveryResultValid && !isOutdated;
  const isApplying = !!last?.changeSet.shouldPersist && !last.changeSet.processedAt;

  return (
    <>
      <Form
        form={form}
        outlastsPage
        footer={
          <div className="flex justify-end max-sm:flex-col">
            <SubmitButton
              form={form}
              variant={canApply ? 'secondary' : 'primary'}
              isDisabled={isApplying}
              submitLabel="Dry Run"
            />
          </div>
        }
      >
        <ScopeFields form={form} customerId={customerId} />
        <ChangeFields form={form} customerId={customerId} />
      </Form>

      {dryRun && applyTask.last?.args[0] === dryRun && (
        <ServerErrors heading="Could not apply the changes" errors={applyTask.serverErrors} />
      )}

      {last && (
        <ChangeSetResult
          key={last.changeSet.id}
          changeSet={last.changeSet}
          isOutdated={isOutdated}
          actions={
            canApply && (
              <Btn
                variant="primary"
                isPending={applyTask.isRunning || drafts.applyTask.isRunning}
                onClick={() => applyTask.start(dryRun)}
              >
                Apply to {countOf(dryRun.results.length, 'Plan')}
              </Btn>
            )
          }
        />
      )}
    </>
  );
});
