import { useService } from '@core/services/use-service';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { Attention } from './attention';
import { NotificationCounter } from './notification-counter';

/** Opens the notifications panel, and shows how many things wait for the user. */
export const NotificationsToggle = observer(function NotificationsToggle() {
  const { count, label, isOpen, toggle } = useService(Attention);

  return (
    <span className="relative">
      <Btn
        variant="ghost"
        size="sm"
        icon="bell"
        aria-label={label}
        tooltip="Notifications"
        aria-expanded={isOpen}
        onClick={toggle}
      />
      {count ? (
        <NotificationCounter
          count={count}
          className="pointer-events-none absolute -top-1 left-1/2 touch:top-0.5"
        />
      ) : null}
    </span>
  );
});
