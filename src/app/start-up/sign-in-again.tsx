import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { LoginCodes } from '@features/shell/sign-in/login-codes';
import { AccessToken } from '@platform/access-token/access-token';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface Props {
  /** Of the user whose session has ended. */
  emailAddress: string;
  onClose: (isSignedIn: boolean) => void;
}

/** Takes a new login code over the page that is open, so that nothing typed on it is lost. */
export const SignInAgain = observer(function SignInAgain({ emailAddress, onClose }: Props) {
  const loginCodes = useService(LoginCodes);
  const accessToken = useService(AccessToken);

  const request = useComputedTask(emailAddress, (address) => loginCodes.request(address));

  const form = useForm({
    model: useFormValues({ code: '' }),
    *submit({ code }) {
      const token = yield* loginCodes.redeem(code.replaceAll(/\s/g, ''));
      if (!token) throw new Error('The server sent no access token.');
      yield* fromPromise(() => accessToken.persist(token));
    },
    afterSubmit: () => onClose(true),
  });

  return (
    <FormDialog
      form={form}
      title="Sign in again"
      description={
        request.isLoading
          ? 'Sending you a login code…'
          : `Enter the login code that we sent to ${emailAddress}. What you have typed stays as it is.`
      }
      size="sm"
      submitLabel="Sign in"
      submittingLabel="Signing in"
      onClose={() => onClose(false)}
    >
      <ServerErrors errors={request.errors} onRetry={request.retry} />
      <TextInput
        {...form.field('code', { label: 'Login code' })}
        input={{ autoComplete: 'one-time-code', inputMode: 'numeric' }}
      />
    </FormDialog>
  );
});
