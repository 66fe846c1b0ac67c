import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import type { TicketMaker } from '@records/plans/materials/job-production-plan-material-site';

interface TicketSettings {
  defaultTicketMaker: TicketMaker;
  userTicketMakerMaterialTypeIds: readonly string[];
}

/** Returns a site's settings after one of its materials has got this ticket maker. The site's other materials keep theirs. */
export function withTicketMaker(
  { defaultTicketMaker, userTicketMakerMaterialTypeIds: listed }: TicketSettings,
  materialTypeId: string,
  ticketMaker: TicketMaker,
  otherTypeIds: readonly string[],
): TicketSettings {
  if (ticketMaker === 'user') {
    const isCovered = defaultTicketMaker === 'user';

    return {
      defaultTicketMaker,
      userTicketMakerMaterialTypeIds: isCovered ? listed : uniq([...listed, materialTypeId]),
    };
  }

  // The list can only name materials whose tickets the user makes. So the other materials are added to it, to keep their ticket
  // maker.
  const userMadeTypeIds = defaultTicketMaker === 'user' ? uniq([...listed, ...otherTypeIds]) : listed;

  return {
    defaultTicketMaker: 'material_site',
    userTicketMakerMaterialTypeIds: without(userMadeTypeIds, materialTypeId),
  };
}
