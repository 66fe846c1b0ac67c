import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import type { CrewType } from '@records/crews/crew-type';
import { CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';

export type CrewRow = RecordOf<'laborer-for-selection' | 'equipment-for-selection'>;
export type PlaceRow = RecordOf<`crew-assignment-only.${'project' | 'material-site'}`>;

/** The record of a row. It is not a copy, so a row redraws only when a value that it shows has changed. */
export type BoardRow = CrewRow | PlaceRow;

export function isProjectRow({ modelName }: PlaceRow): boolean {
  return modelName.endsWith('project');
}

export function isCrewRow(row: Maybe<BoardRow>): row is CrewRow {
  return !!row && 'crewType' in row;
}

/** Returns the link to the row's own page. A project has a page for each customer, so its title is no link. */
export function rowLink(row: BoardRow): LinkTarget | undefined {
  if (!isCrewRow(row)) {
    return 'materialSupplierId' in row
      ? {
          to: `${MATERIAL_SUPPLIER}.material-sites.show`,
          params: { material_supplier_id: row.materialSupplierId, material_site_id: row.id },
        }
      : undefined;
  }

  const customer_id = row.organizationId;

  return row.crewType === 'labor'
    ? { to: `${CUSTOMER}.laborers.show`, params: { customer_id, user_id: row.userId } }
    : { to: `${CUSTOMER}.equipments.show`, params: { customer_id, equipment_id: row.id } };
}

/** Returns true if the row's person or machine fills the requirement. A person counts with each of their classifications. */
export function isHeldBy(
  requirement: { resourceId: Maybe<string>; crewType: CrewType; userId?: Maybe<string> },
  row: CrewRow,
): boolean {
  if (requirement.crewType !== row.crewType) return false;

  return (
    (!!requirement.resourceId && requirement.resourceId === row.id) ||
    (row.crewType === 'labor' && !!row.userId && requirement.userId === row.userId)
  );
}

/** Returns the id of the record that lists the plans of a cell. */
export function contextIdOf(row: BoardRow, day: Day): string {
  return isCrewRow(row) ? `${row.classificationId ?? ''}-${row.id}-${day}` : `${row.id}-${day}`;
}
