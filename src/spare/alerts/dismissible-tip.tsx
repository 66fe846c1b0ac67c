import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import { LocalSettings } from '@platform/storage/local-settings';
import { AlertBox, type AlertBoxProps } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

interface DismissibleTipProps extends Omit<AlertBoxProps, 'onDismiss'> {
  /** The tip's name in the local settings. */
  tip: string;
  expiresAfter?: Date;
}

/** Advice that stays away for good once the user has closed it. */
export const DismissibleTip = observer(function DismissibleTip({
  tip,
  expiresAfter,
  ...props
}: DismissibleTipProps) {
  const settings = useService(LocalSettings);
  const clock = useService(Clock);
  const key = `isHiding${tip}`;

  if (settings.isOn('tips', key) || (expiresAfter && expiresAfter < clock.now())) return null;

  return (
    <AlertBox
      tone="blue"
      icon="lightbulb"
      {...props}
      onDismiss={() => settings.setSetting('tips', key, true)}
    />
  );
});
