import type { Attachment } from '@core/router/tree/mount';
import type { ReferenceScreens } from './reference-screens';

export type OptionalScreen = 'search' | 'new' | 'show' | 'edit' | 'show-as-form';
export type ScreensLoader = () => Promise<{ screens: ReferenceScreens }>;

interface Options extends Pick<Attachment, 'title' | 'sidebar'> {
  /**
   * Which screens there are beside the list. Without "new" or "edit", that form opens in a dialog. Use "show-as-form" if a
   * record's page would show nothing but the values of its form.
   */
  screens?: readonly OptionalScreen[];
}

/** Returns the routes of a reference list, for use in `mount`. The loaded module exports `screens = referenceScreens(list)`. */
export function referenceRoutes(
  name: string,
  load: ScreensLoader,
  { screens: wanted = [], ...attachment }: Options,
): Record<string, Attachment> {
  const loader = (screen: keyof ReferenceScreens) => () => load().then(({ screens }) => screens[screen]);

  const optional = {
    search: [`${name}.search`, { title: 'Search', page: loader('search') }],
    new: [`${name}.new`, { title: 'New', page: loader('new') }],
    show: [`${name}.show`, { layout: loader('record'), page: loader('show') }],
    edit: [`${name}.show.edit`, { title: 'Edit', page: loader('edit') }],
    'show-as-form': [`${name}.show`, { layout: loader('record'), page: loader('edit') }],
  } as const;

  return {
    [name]: { ...attachment, page: loader('list') },
    ...Object.fromEntries(wanted.map((screen): readonly [string, Attachment] => optional[screen])),
  };
}
