import { useNavigate, useRoute } from '@core/router/use-route';
import { ShiftRoute } from '@features/shifts/frame/shift.route';

/** How a page beneath a shift's returns there. After a save the shift is loaded anew, behind what is showing. */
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
