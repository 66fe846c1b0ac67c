import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { CUSTOMER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { JUMP_TARGETS } from './jump-targets';

const SIDES = [
  [CUSTOMER, 'hasAccessToAnyCustomer'],
  [TRUCKER, 'hasAccessToAnyTrucker'],
  [MATERIAL_SUPPLIER, 'hasAccessToAnyMaterialSupplier'],
] as const;

/**
 * Whether records of a type have a page on a side that the user belongs to. Ask before linking to `browse.jump-to`: only
 * the server knows whose page it leads to. A branch's people open all of them.
 */
export function useOpens(type: RecordName): boolean {
  const { isAdmin, membershipOptions: memberships } = useService(SessionUser);
  if (isAdmin || memberships.hasAccessToAnyBroker) return true;

  const target = JUMP_TARGETS.find((each) => each.type === type);
  return [target, target?.elsewhere].some((page) => {
    const side = SIDES.find(([route]) => page?.routeName.startsWith(`${route}.`));
    return page && (!side || memberships[side[1]]);
  });
}
