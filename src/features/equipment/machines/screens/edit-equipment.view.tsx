import { useNavigate, useRoute } from '@core/router/use-route';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { EquipmentForm } from '../equipment-form';
import { OwnershipButton } from '../ownership-button';
import { EquipmentRoute } from './equipment.route';

export const EditEquipmentView = observer(function EditEquipmentView() {
  const navigate = useNavigate();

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
            <DeleteBtn model={piece} afterDestroy={() => navigate('~equipments', { replace: true })} />
          </>
        ),
      })}
    >
      {(piece) => <EquipmentForm equipment={piece} />}
    </RecordPage>
  );
});
