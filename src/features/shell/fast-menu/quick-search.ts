import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';

/** Lets any screen open the quick menu, with a text in its search field. */
export class QuickSearch extends Service {
  /** The first text of the field. Null while the menu is closed. */
  @tracked accessor text: string | null = null;

  readonly open = (text = ''): void => {
    this.text = text;
  };

  readonly close = (): void => {
    this.text = null;
  };
}
