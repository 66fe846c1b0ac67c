import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { observer } from 'mobx-react-lite';

/** Tells administrators which errors the open page has had, also after their messages have disappeared. */
export const PageErrorsToggle = observer(function PageErrorsToggle() {
  const { currentPageErrors, isActuallyAdmin } = useService(SessionUser);
  if (!isActuallyAdmin || currentPageErrors.length === 0) return null;

  const label = 'Errors of this page';
  return (
    <PopoverPanel
      aria-label={label}
      trigger={
        <Btn
          variant="ghost"
          size="sm"
          icon="exclamation-triangle"
          aria-label={label}
          className="max-md:hidden"
        />
      }
    >
      <ServerErrors errors={currentPageErrors} />
    </PopoverPanel>
  );
});
