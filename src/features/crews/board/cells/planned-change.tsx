import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Spinner } from '@ui/loading/spinner';
import { observer } from 'mobx-react-lite';
import type { BoardPlanObject } from '../changes/board-plan-object';

/** Says on a plan's card why a move or a copy waits, and offers the ways to go on. */
export const PlannedChange = observer(function PlannedChange({ object }: { object: BoardPlanObject }) {
  const { move, copy, isWorking } = object;
  const headings = [...move.headings, ...copy.headings];
  const errors = [...move.errors, ...copy.errors];
  if (headings.length === 0 && errors.length === 0) return null;

  return (
    <div className="mt-1 grid gap-1 border-t pt-1" data-keeps-drags>
      <p className="flex items-center gap-1 font-medium">
        {isWorking && <Spinner size="sm" />}
        {headings.join(', ')}
      </p>
      {move.objections.map((objection) => (
        <p key={objection} data-tone="red" className="wrap-break-word text-tone-ink">
          {objection}
        </p>
      ))}
      <ServerErrors errors={errors} />

      {!isWorking && (
        <div className="flex flex-wrap gap-1">
          {move.isAwaitingConsent && (
            <Btn size="xs" variant="primary" onClick={move.onConfirmTask.start}>
              {move.isDraft ? 'Commit' : move.consentLabel}
            </Btn>
          )}
          {move.isUnchecked && (
            <Btn size="xs" variant="primary" onClick={move.tryAgainTask.start}>
              Try Again
            </Btn>
          )}
          {copy.isRefused && (
            <Btn size="xs" variant="primary" onClick={copy.retryCopyTask.start}>
              {copy.retryLabel}
            </Btn>
          )}
          <Btn size="xs" onClick={object.reset}>
            {move.isDraft ? 'Drop' : 'Cancel'}
          </Btn>
        </div>
      )}
    </div>
  );
});
