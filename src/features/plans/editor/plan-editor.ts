import type { RecordOf } from '@core/store/record-types';
import { containsText } from '@lib/text/search';
import type { ComponentType } from 'react';

export type Plan = RecordOf<'job-production-plan'>;

export interface PlanEditorProps {
  plan: Plan;
}

/** One editor of the plan form. Each section lists its editors in a table. */
export interface PlanEditor {
  Editor: ComponentType<PlanEditorProps>;
  /** The words by which the form's search finds the editor. Without keywords, it always shows. */
  keywords: readonly string[];
  /** The title of the card that contains the editor. Without a title, the editor draws a card of its own. */
  card?: string;
  when?: (plan: Plan) => boolean | null | undefined;
  /**
   * The editor also takes over values of earlier plans. So it is drawn at once, although the user may never open its section.
   */
  takesDefaults?: boolean;
}

/** The `card` of an editor that needs no card title, because the section's heading says enough. */
export const UNTITLED = '';

const SHORTEST_SEARCH = 3;

export function isSearch(text: string): boolean {
  return text.trim().length >= SHORTEST_SEARCH;
}

export function shouldRender(keywords: readonly string[], searchText: string): boolean {
  if (keywords.length === 0 || !isSearch(searchText)) return true;

  return keywords.some((keyword) => containsText(keyword, searchText.trim()));
}
