import { useApp, useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { CarefulLogout } from '@features/shell/sign-in/careful-logout';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Masquerade } from '@session/user/masquerade';
import { SessionUser } from '@session/user/session-user';
import { Avatar } from '@ui/badges/avatar';
import { MasqueradeFlash } from '@ui/flash/masquerade-flash';
import { Menu, MenuItem, MenuSection, MenuSeparator } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';

export const UserMenu = observer(function UserMenu() {
  const app = useApp();
  const sessionUser = useService(SessionUser);
  const masking = useService(Masking);
  const { user, isDarkMode, isShowingAsNonAdmin } = sessionUser;

  const toggleDarkModeTask = useTask({ policy: 'enqueue' }, function* () {
    if (user) yield* saveValues(user, { darkMode: sessionUser.isDarkMode ? 'off' : 'on' });
  });

  function showMasqueradeDetails() {
    const exitMasqueradeMode = () => app.use(Masquerade).exitMasqueradeModeTask.perform();

    app.use(FlashMessages).add({
      type: 'warning',
      message: '',
      view: MasqueradeFlash,
      data: { user: sessionUser, exitMasqueradeMode },
    });
  }

  const trigger = (
    <Button
      aria-label="User menu"
      className="grid size-control shrink-0 cursor-pointer place-items-center rounded-full hover:bg-pressed aria-expanded:bg-pressed"
    >
      <Avatar name={user?.name} className="size-7 text-2xs inset-ring inset-ring-tone/20" />
    </Button>
  );

  return (
    <Menu trigger={trigger}>
      <MenuSection title={user?.name ?? 'Signed in'}>
        <MenuItem icon="user" link={{ to: 'browse.users.show', params: { user_id: 'me' } }}>
          Profile
        </MenuItem>
        {/* The theme is a setting of the user. An administrator who acts as them must not change it. */}
        {!sessionUser.isMasquerading && (
          <MenuItem icon={isDarkMode ? 'sun' : 'moon'} onClick={toggleDarkModeTask.start}>
            {isDarkMode ? 'Light theme' : 'Dark theme'}
          </MenuItem>
        )}
        <MenuItem icon={masking.isOn ? 'eye' : 'eye-slash'} onClick={masking.toggleCircusMode}>
          {masking.isOn ? 'Show private information' : 'Hide private information'}
        </MenuItem>
        {sessionUser.isActuallyAdmin && (
          <MenuItem
            icon={isShowingAsNonAdmin ? 'shield' : 'eye'}
            onClick={sessionUser.toggleIsShowingAsNonAdmin}
          >
            {isShowingAsNonAdmin ? 'Show as administrator' : 'Show as non-administrator'}
          </MenuItem>
        )}
        {sessionUser.isMasquerading && (
          <MenuItem icon="mask" onClick={showMasqueradeDetails}>
            Masquerade details
          </MenuItem>
        )}
      </MenuSection>

      <MenuSeparator />
      <MenuItem icon="sign-out" onClick={app.use(CarefulLogout).logoutTask.start}>
        Log out
      </MenuItem>
    </Menu>
  );
});
