import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Returns true if the user may plan when people and machines are away. Only managers of the page's customer or trucker may. */
export function useCanEditUnavailabilities(): boolean {
  const { isManagerOfCustomer, isManagerOfTrucker } = useService(SessionUser);

  return isManagerOfCustomer || isManagerOfTrucker;
}
