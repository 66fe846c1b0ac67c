import type { Reference, ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const FOLDER = 'crew-assignment-only';
const REQUIREMENT_DATES = ['startAt', 'endAt', 'startAtEffective', 'endAtEffective'] as const;

const idsIn = (link: Reference | Reference[] | null) => [link ?? []].flat().map(({ id }) => id);

/** Adds the record of one cell to the store, if it is not there yet. Its id joins the attributes with dashes: "7-2026-05-14". */
function addContext({ add }: LoadContext, type: string, attributes: Record<string, string>): Reference {
  const reference = { type: `${FOLDER}.${type}`, id: Object.values(attributes).join('-') };
  add({ ...reference, attributes, relationships: {} });

  return reference;
}

/** Links a plan to the cells of its day, its project and its material sites. */
export function filePlan({ attributes, relationships: links }: ResourceData, context: LoadContext): void {
  const { startOn: date } = attributes;
  if (date === undefined) return;

  const cellsOf = (link: Reference | Reference[] | null, type: string, key: string) =>
    typeof date === 'string' ? idsIn(link).map((id) => addContext(context, type, { [key]: id, date })) : [];

  links.date = typeof date === 'string' ? addContext(context, 'date', { startOn: date }) : null;

  if (links.project !== undefined)
    links.projectDateContext = cellsOf(links.project, 'project-date-context', 'projectId')[0] ?? null;
  if (links.materialSites !== undefined)
    links.materialSiteDateContexts = cellsOf(
      links.materialSites,
      'material-site-date-context',
      'materialSiteId',
    );
}

/**
 * Links a crew requirement to the cell of its laborer or machine. This needs the requirement's classification in the response.
 */
export function fileRequirement(
  kind: 'labor' | 'equipment',
  requirement: ResourceData,
  context: LoadContext,
): void {
  const { attributes, relationships: links } = requirement;
  const held = context.app.use(Store).peek(`${FOLDER}.${kind}-requirement`, requirement.id);

  // If the response lacks a date, the stored date stays.
  for (const name of REQUIREMENT_DATES) if (held?.[name] && !attributes[name]) attributes[name] = undefined;

  const classification = context.find(links.resourceClassification);
  if (!classification || links.resource === undefined) return;

  const [resourceId] = idsIn(links.resource);
  const start = attributes.startAtEffective ?? held?.startAtEffective;
  const { timeZoneId = held?.timeZoneId } = attributes as { timeZoneId?: Zone };

  links[`${kind}RequirementDateContext`] =
    resourceId && start instanceof Date
      ? addContext(context, `${kind}-requirement-date-context`, {
          classificationId: classification.id,
          [kind === 'labor' ? 'laborerId' : 'equipmentId']: resourceId,
          date: dayOf(start, timeZoneId || context.app.use(NavHierarchy).timeZoneId),
        })
      : null;
}
