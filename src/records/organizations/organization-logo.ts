import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';

/**
 * A logo is large, so the server sends it only when asked. This asks once, when somebody first shows it:
 * `@lazy get logo() { return new OrganizationLogo(this); }` and `get logoSvg() { return this.logo.svg; }`.
 */
export class OrganizationLogo {
  private didAttemptToLoadSVG = false;

  // If a logo cannot be loaded, the product's logo shows instead, without a message.
  private readonly loadTask = task(this, function* () {
    const meta = { [this.organization.recordSchema.resource]: 'logo_svg' };
    yield* settled(this.organization.reload({ meta }));
  });

  constructor(private readonly organization: BaseModel) {}

  get svg(): string | undefined {
    const svg = this.organization.meta.logo_svg;

    if (svg === undefined && !this.didAttemptToLoadSVG && !this.organization.isNew) {
      this.didAttemptToLoadSVG = true;
      queueMicrotask(this.loadTask.start);
    }
    return typeof svg === 'string' ? svg : undefined;
  }
}
