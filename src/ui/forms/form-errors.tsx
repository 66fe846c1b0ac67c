import { AlertBox } from '@ui/alerts/alert-box';
import { ServerErrors } from '@ui/errors/server-errors';
import { observer } from 'mobx-react-lite';
import type { FormProblem, FormState } from './form-controller';
import { revealField } from './reveal-field';

function sentenceFor({ label, message }: FormProblem): string {
  if (!message) return `${label}: some entries need attention`;
  if (message.toLowerCase().includes(label.toLowerCase())) return message;

  return message.startsWith('This field')
    ? message.replace('This field', () => label)
    : `${label}: ${message}`;
}

/** Shows why the last submit failed. Each problem links to its field. */
export const FormErrors = observer(function FormErrors({
  form,
  heading,
}: {
  form: FormState;
  heading?: string;
}) {
  const { problems, labelledErrors } = form;

  return (
    <>
      {problems.length > 0 && (
        <AlertBox tone="red" role="alert">
          <ul className="grid gap-1 touch:-my-1.5">
            {problems.map((problem, index) => (
              <li key={index}>
                <button
                  type="button"
                  className="cursor-pointer rounded-xs text-left underline-offset-2 hover:underline touch:py-1.5"
                  onClick={({ currentTarget }) => revealField(currentTarget.form, problem.attribute)}
                >
                  {sentenceFor(problem)}
                </button>
              </li>
            ))}
          </ul>
        </AlertBox>
      )}
      {labelledErrors.length > 0 && <ServerErrors errors={labelledErrors} heading={heading} />}
    </>
  );
});
