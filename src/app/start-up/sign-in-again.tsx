import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Masking } from '@data/masking/masking';
import { LoginCodes } from '@features/shell/sign-in/login-codes';
import { PageUser } from '@session/user/page-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface Props {
  /** The e-mail address or phone number of the user whose session has ended. */
  contactMethod: string;
  /** Called when the user gives up. After a sign-in, the form disappears by itself. */
  onClose: () => void;
}

/** Takes a new login code over the page that is open, so that nothing typed on it is lost. */
export const SignInAgain = observer(function SignInAgain({ contactMethod, onClose }: Props) {
  const loginCodes = useService(LoginCodes);
  const pageUser = useService(PageUser);
  const isHidingPrivateInformation = useService(Masking).isOn;

  const request = useComputedTask(contactMethod, (address) => loginCodes.request(address));

  const form = useForm({
    model: useFormValues({ code: '' }),
    *submit({ code }) {
      const token = yield* loginCodes.redeem(code.replaceAll(/\s/g, ''));
      if (!token) throw new Error('The server sent no access token.');

      yield* pageUser.goOnWith(token);
    },
  });

  function sendNewCode() {
    form.model.code = '';
    form.serverErrors = [];
    request.retry();
  }

  return (
    <FormDialog
      form={form}
      title="Sign in again"
      description={
        request.isComputing
          ? 'Sending you a login code…'
          : `Enter the login code that we sent to ${isHidingPrivateInformation ? 'you' : contactMethod}. What you have typed stays as it is.`
      }
      size="sm"
      submitLabel="Sign in"
      submittingLabel="Signing in"
      secondaryActions={
        <Btn isPending={request.isComputing} onClick={sendNewCode}>
          Send a new code
        </Btn>
      }
      onClose={onClose}
    >
      <ServerErrors errors={request.errors} onRetry={request.retry} />
      <TextInput
        {...form.field('code', { label: 'Login code' })}
        input={{ autoComplete: 'one-time-code', inputMode: 'numeric' }}
      />
    </FormDialog>
  );
});
