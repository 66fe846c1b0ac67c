import { useService } from '@core/services/use-service';
import { joinPresent } from '@lib/text/join';
import { Masquerade } from '@session/user/masquerade';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { Btn } from '../buttons/btn';
import type { BtnLook } from '../buttons/btn-look';

interface Props extends Pick<BtnLook, 'size' | 'variant'> {
  user: { id: string; name?: string | null };
  /** Shows only the icon, for a row of a list. On a phone, the button is then left out. */
  isIconOnly?: boolean;
}

/** Lets an administrator act as another user. For all others, and beside the administrator's own name, it shows nothing. */
export const MasqueradeBtn = observer(function MasqueradeBtn({ user, isIconOnly, ...look }: Props) {
  const { isAdmin, userId } = useService(SessionUser);
  const masquerade = useService(Masquerade);
  if (!isAdmin || user.id === userId) return null;

  return (
    <Btn
      {...look}
      icon="mask"
      className={isIconOnly ? 'max-sm:hidden' : undefined}
      aria-label={isIconOnly ? joinPresent(['Masquerade as', user.name]) : undefined}
      isPending={masquerade.isMasqueradingAs(user)}
      onClick={() => masquerade.enterMasqueradeModeTask.start(user.id)}
    >
      {isIconOnly ? undefined : 'Masquerade'}
    </Btn>
  );
});
