import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Whoever manages the customer or the trucker in view also plans its people and machines. */
export function useCanEditUnavailabilities(): boolean {
  const { isManagerOfCustomer, isManagerOfTrucker } = useService(SessionUser);

  return isManagerOfCustomer || isManagerOfTrucker;
}
