import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';
import type { BaseModel } from '@data/records/base-model';

const SCREEN_OF_A_LIST = /(\.show(\.edit)?|\.new)?(\.index)?$/;

/** Returns links to the screens of a route's list. A link is undefined if the list has no such screen. */
export function referenceLinks(
  route: RouteMember,
  list = route.routeName.replace(SCREEN_OF_A_LIST, '') as RouteName,
) {
  function linkTo(ending: string, record?: BaseModel) {
    const node = route.router.tree.find(`${list}.${ending}` as RouteName);
    if (!node?.hasScreen) return undefined;

    const idParam = node.paramNames.at(-1);
    return { to: node.name, params: record && idParam ? { [idParam]: record.id } : undefined };
  }

  return {
    list,
    new: linkTo('new'),
    show: (record: BaseModel) => linkTo('show', record),
    edit: (record: BaseModel) => linkTo('show.edit', record),
  };
}

export type ReferenceLinks = ReturnType<typeof referenceLinks>;
