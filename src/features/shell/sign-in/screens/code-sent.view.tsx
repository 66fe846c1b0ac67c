import { routeView } from '@core/router/route-view';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { TextInput } from '@ui/inputs/text-input';
import { SignInForm } from '../sign-in-form';
import { CodeSentRoute } from './code-sent.route';

export const CodeSentView = routeView(CodeSentRoute, ({ route, screen }) => {
  const { contactMethod, resendTask } = route;

  return (
    <SignInForm
      title={screen.isPhoneNumber ? 'Check your messages' : 'Check your email'}
      lead={
        <>
          Enter the login code that we sent to{' '}
          {contactMethod ? <strong className="font-medium text-ink">{contactMethod}</strong> : 'you'}.
        </>
      }
      submitLabel="Sign in"
      submitTask={route.submitTask}
      footer={
        <div className="-mx-3 flex justify-between">
          <BtnLinkTo to="login" variant="ghost" icon="arrow-left">
            Start over
          </BtnLinkTo>
          {contactMethod && (
            <Btn variant="ghost" isPending={resendTask.isRunning} onClick={resendTask.start}>
              Send a new code
            </Btn>
          )}
        </div>
      }
    >
      <TextInput
        label="Login code"
        value={route.code}
        onChange={(text) => (route.code = text)}
        takesFocus
        className="[&_input]:text-center [&_input]:text-lg [&_input]:font-semibold [&_input]:tracking-[0.4em] [&_input]:tabular-nums"
        input={{ autoComplete: 'one-time-code', inputMode: 'numeric' }}
      />
    </SignInForm>
  );
});
