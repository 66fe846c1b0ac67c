import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import type { TicketMaker } from '@records/plans/materials/job-production-plan-material-site';

interface TicketSettings {
  defaultTicketMaker: TicketMaker;
  userTicketMakerMaterialTypeIds: readonly string[];
}

/** A site's settings once one material has this ticket maker, and the site's other materials still have theirs. */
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

  // The list can only make exceptions in favour of the user, so the others move onto it.
  const staying = defaultTicketMaker === 'user' ? uniq([...listed, ...otherTypeIds]) : listed;

  return {
    defaultTicketMaker: 'material_site',
    userTicketMakerMaterialTypeIds: without(staying, materialTypeId),
  };
}
