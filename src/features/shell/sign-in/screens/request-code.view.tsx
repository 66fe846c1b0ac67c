import { routeView } from '@core/router/route-view';
import { TextInput } from '@ui/inputs/text-input';
import { SignInForm } from '../sign-in-form';
import { RequestCodeRoute } from './request-code.route';

export const RequestCodeView = routeView(RequestCodeRoute, ({ route }) => (
  <SignInForm
    title="Sign in"
    lead="We'll send you a one-time code. There is no password to remember."
    submitLabel="Send login code"
    submitTask={route.submitTask}
    footer="No account yet? Your dispatcher or company administrator can add you."
  >
    <TextInput
      label="Email or mobile number"
      value={route.contactMethod}
      onChange={(text) => (route.contactMethod = text)}
      placeholder="you@company.com"
      takesFocus
      input={{ autoComplete: 'username', inputMode: 'email', autoCapitalize: 'none', spellCheck: false }}
    />
  </SignInForm>
));
