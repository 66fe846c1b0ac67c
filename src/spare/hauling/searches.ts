import type { Texts } from '@lib/hauling/searches';
import { containsText } from '@lib/text/search';
import { isPresent, type Maybe } from '@lib/values/presence';

/** Returns the sites whose name contains the text. A blank text finds none. */
export function materialSiteSearch<T extends Texts<'name'>>(sites: readonly T[], text: Maybe<string>): T[] {
  return isPresent(text) ? sites.filter((site) => containsText(site.name, text)) : [];
}
