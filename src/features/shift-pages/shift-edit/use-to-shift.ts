import { useNavigate, useRoute } from '@core/router/use-route';
import { ShiftRoute } from '@features/shifts/frame/shift.route';

/** Returns functions that go back to the shift's page. After a save, they also reload the shift. */
export function useToShift() {
  const { modelTask } = useRoute(ShiftRoute);
  const navigate = useNavigate();

  const toShift = () => navigate('~shifts.show');
  const toReloadedShift = () => {
    modelTask.reload();
    toShift();
  };

  return { toShift, toReloadedShift };
}
