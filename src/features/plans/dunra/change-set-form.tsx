import { isOutage } from '@core/errors/server-error';
import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { applyAsTried, dryRun, type ChangeSetRun } from './apply-as-tried';
import { ChangeFields } from './change-fields';
import { rulesOf, valuesOf } from './change-set-draft';
import { ChangeSetDrafts } from './change-set-drafts';
import { ChangeSetResult } from './change-set-result';
import { ScopeFields } from './scope-fields';
import { warningsOfChangeSet } from './warnings-of-change-set';

/** Applies changes only after a dry run. If the user edits the form after that, it asks for another dry run. */
export const ChangeSetForm = observer(function ChangeSetForm({ customerId }: { customerId: string }) {
  const store = useService(Store);
  const confirm = useService(Confirm);

  const drafts = useService(ChangeSetDrafts);
  const [draft] = useState(() => drafts.open(customerId));
  const values = { ...valuesOf(draft), customerId };
  const last = drafts.lastAttempts.get(customerId);

  function* run() {
    drafts.lastAttempts.set(customerId, yield* dryRun(store, values));
  }

  function* apply(tried: ChangeSetRun) {
    try {
      drafts.lastAttempts.set(customerId, yield* applyAsTried(store, tried));
    } catch (failure) {
      // Without a response, nobody knows whether the plans have changed. So the user must make another dry run.
      if (isOutage(failure)) drafts.lastAttempts.set(customerId, { ...tried, values: { customerId } });
      throw failure;
    }
  }

  const form = useForm({ model: draft, rules: rulesOf, isNew: false, submit: run });

  const applyTask = useTask({ policy: 'drop', captureErrors: true }, function* (tried: ChangeSetRun) {
    const isConfirmed = yield* confirm.ask({
      title: `Change ${countOf(tried.changeSet.results.length, 'plan')}?`,
      message: 'This cannot be undone.',
      confirmLabel: 'Apply Changes',
    });

    if (isConfirmed) yield* drafts.applyTask.performUnlinked(() => apply(tried));
  });

  const tried = last?.changeSet.shouldPersist ? undefined : last;
  const isOutdated = !!tried && !isSameValue(values, tried.values);
  const canApply = !!tried?.changeSet.isEveryResultValid && !isOutdated;
  const isApplying = !!last?.changeSet.shouldPersist && !last.changeSet.processedAt;

  const changeSet = tried?.changeSet;
  const check = useComputedTask(changeSet?.id, function* () {
    return changeSet ? yield* warningsOfChangeSet(store, changeSet) : [];
  });
  const warnings =
    check.errors.length > 0
      ? ['Whether work is lost, people are booked twice or truckers must be told could not be checked']
      : check.value;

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

      {tried && applyTask.last?.args[0].changeSet === tried.changeSet && (
        <ServerErrors heading="Could not apply the changes" errors={applyTask.serverErrors} />
      )}

      {last && (
        <ChangeSetResult
          key={last.changeSet.id}
          changeSet={last.changeSet}
          isOutdated={isOutdated}
          isChecking={!!tried && check.isLoading}
          warnings={warnings}
          actions={
            canApply && (
              <Btn
                variant="primary"
                isPending={applyTask.isRunning || drafts.applyTask.isRunning}
                onClick={() => applyTask.start(tried)}
              >
                Apply to {countOf(tried.changeSet.results.length, 'Plan')}
              </Btn>
            )
          }
        />
      )}
    </>
  );
});
