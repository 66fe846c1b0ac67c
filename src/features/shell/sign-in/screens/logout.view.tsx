import { useService } from '@core/services/use-service';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { observer } from 'mobx-react-lite';
import { CarefulLogout } from '../careful-logout';
import { SignInForm } from '../sign-in-form';
import { SignInPage } from '../sign-in-page';

/** The page asks first, so that a mere link cannot end a session. */
export const LogoutView = observer(function LogoutView() {
  return (
    <SignInPage>
      <SignInForm
        title="Log out"
        lead="You will need a new login code to sign in again on this device."
        submitLabel="Log out"
        submitTask={useService(CarefulLogout).logoutTask}
        footer={
          <BtnLinkTo to="now" variant="ghost" className="w-full">
            Stay signed in
          </BtnLinkTo>
        }
      />
    </SignInPage>
  );
});
