import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { completesCharacter } from '@ui/inputs/commit-events';
import { controlBox } from '@ui/inputs/control-styles';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useRef } from 'react';
import { type AskFormProps, AskState } from './ask-state';

/** Asks the assistant with Enter. Shift+Enter begins a new line. */
export const AskForm = observer(function AskForm({
  takesFocus,
  ...props
}: AskFormProps & { takesFocus?: boolean }) {
  const ask = useViewState(AskState, props);
  const { isAdmin } = useService(SessionUser);
  const input = useRef<HTMLTextAreaElement>(null);
  const id = useId();

  useEffect(() => {
    const field = input.current;
    if (!takesFocus || !field) return;

    field.focus();
    field.setSelectionRange(field.value.length, field.value.length);
  }, [takesFocus]);

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className={controlBox('base', 'items-start gap-1 p-1 pl-3')}>
        <label htmlFor={id} className="shrink-0 py-1.5 text-ink-muted">
          Hey Brivo,
        </label>
        {/* An invisible copy of the text shares the grid cell and gives it its height. */}
        <div
          data-text={`${ask.content} `}
          className="grid min-w-0 grow grid-cols-1 after:invisible after:col-start-1 after:row-start-1 after:py-1.5 after:wrap-anywhere after:whitespace-pre-wrap after:content-[attr(data-text)]"
        >
          <textarea
            ref={input}
            id={id}
            data-control
            rows={1}
            autoComplete="off"
            placeholder={ask.placeholder}
            className="col-start-1 row-start-1 resize-none overflow-hidden bg-transparent py-1.5 wrap-anywhere outline-none placeholder:text-ink-subtle"
            value={ask.content}
            onChange={(event) => (ask.content = event.target.value)}
            onKeyDown={(event) => {
              if (event.key !== 'Enter' || event.shiftKey || completesCharacter(event)) return;
              event.preventDefault();
              ask.askTask.start();
            }}
          />
        </div>
        <Btn
          variant="primary"
          size="sm"
          isPending={ask.askTask.isRunning}
          isDisabled={!ask.isValid}
          onClick={ask.askTask.start}
        >
          Ask
        </Btn>
      </div>
      {isAdmin && (
        <UserPicker
          label="Ask for"
          value={ask.askerId}
          onChange={(userId: string | null) => (ask.askerId = userId)}
        />
      )}
      <ServerErrors errors={ask.askTask.serverErrors} />
    </div>
  );
});
