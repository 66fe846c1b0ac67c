import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import { LocalSettings } from '@platform/storage/local-settings';
import { AlertBox, type AlertBoxProps } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

interface DismissibleTipProps extends Omit<AlertBoxProps, 'onDismiss'> {
  /** The name under which the device remembers that the tip was closed. */
  tip: string;
  expiresAfter?: Date;
}

/** Shows advice until the user closes it. It then never returns. */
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
