import { useNavigate, useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { tryDelete } from '@data/persistence/try-save';
import { comingWorkOf } from '@features/crews/schedules/tell-of-coming-work';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { Confirm } from '@ui/overlays/confirm';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { EquipmentForm } from '../equipment-form';
import { OwnershipButton } from '../ownership-button';
import { EquipmentRoute } from './equipment.route';

export const EditEquipmentView = observer(function EditEquipmentView() {
  const navigate = useNavigate();
  const confirm = useService(Confirm);

  const deleteTask = useTask({ policy: 'drop' }, function* (piece: RecordOf<'equipment'>) {
    const isConfirmed = yield* confirm.ask({
      title: `Delete ${formatEquipmentLabel(piece) || 'this machine'}?`,
      message: joinPresent([yield* comingWorkOf(piece), 'This cannot be undone.'], ' '),
      confirmLabel: 'Delete',
      isDestructive: true,
    });

    if (isConfirmed && (yield* tryDelete(piece))) navigate('~equipments', { replace: true });
  });

  return (
    <RecordPage
      from={useRoute(EquipmentRoute).modelTask}
      title="Edit Equipment"
      icon="equipment"
      width="narrow"
      header={(piece) => ({
        actions: (
          <>
            <OwnershipButton equipment={piece} />
            <Btn icon="trash-alt" isPending={deleteTask.isRunning} onClick={() => deleteTask.start(piece)}>
              Delete
            </Btn>
          </>
        ),
      })}
    >
      {(piece) => <EquipmentForm equipment={piece} />}
    </RecordPage>
  );
});
