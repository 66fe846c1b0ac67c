import type { Task } from '@core/tasks/task';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  title: string;
  lead: ReactNode;
  submitLabel: string;
  submitTask: Pick<Task, 'start' | 'isRunning' | 'serverErrors'>;
  footer: ReactNode;
  children?: ReactNode;
}

/** A step of signing in. It has at most one field and one button, with any error between them. */
export const SignInForm = observer(function SignInForm({
  title,
  lead,
  submitLabel,
  submitTask,
  footer,
  children,
}: Props) {
  const errorMessage = submitTask.serverErrors[0]?.detail;

  return (
    <>
      <h1 className="text-2xl font-semibold tracking-tight">{title}</h1>
      <p className="mt-2 text-sm wrap-break-word text-ink-muted">{lead}</p>

      <form
        noValidate
        className="mt-8 grid grid-cols-1 gap-4 [&_div:has(>input)]:h-control-lg"
        onSubmit={(event) => {
          event.preventDefault();
          submitTask.start();
        }}
      >
        {children}

        {errorMessage && (
          <AlertBox tone="red" role="alert">
            {errorMessage}
          </AlertBox>
        )}

        <Btn type="submit" variant="primary" size="lg" isPending={submitTask.isRunning}>
          {submitLabel}
        </Btn>
      </form>

      <div className="mt-6 text-sm text-ink-muted">{footer}</div>
    </>
  );
});
