import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Managers of the customer or the trucker in view may plan when its people and machines are away. */
export function useCanEditUnavailabilities(): boolean {
  const { isManagerOfCustomer, isManagerOfTrucker } = useService(SessionUser);

  return isManagerOfCustomer || isManagerOfTrucker;
}
