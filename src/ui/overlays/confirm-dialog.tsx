import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { Btn } from '../buttons/btn';
import { Confirm } from './confirm';
import { Dialog } from './dialog';

/** Shows the questions of the `Confirm` service. The application needs it once. */
export const ConfirmDialog = observer(function ConfirmDialog() {
  const { current } = useService(Confirm);
  if (!current) return null;

  const { id, title, message, confirmLabel = 'Yes', cancelLabel = 'No', answer } = current;
  const { alternativeLabel, isDestructive } = current;

  return (
    <Dialog
      key={id}
      role="alertdialog"
      size="sm"
      title={title}
      description={message}
      onClose={() => answer(false)}
      actions={
        <>
          <Btn onClick={() => answer(false)}>{cancelLabel}</Btn>
          {alternativeLabel && <Btn onClick={() => answer('alternative')}>{alternativeLabel}</Btn>}
          <Btn variant={isDestructive ? 'danger' : 'primary'} onClick={() => answer(true)}>
            {confirmLabel}
          </Btn>
        </>
      }
    />
  );
});
