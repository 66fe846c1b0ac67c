import { string, boolean, day, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { uniq } from '@lib/lists/uniq';
import type { Numeric } from '@lib/numbers/parse-number';
import { joinPresent } from '@lib/text/join';
import { presence, compact } from '@lib/values/presence';
import { TicketFileExport } from './ticket-file-export';

/** A file of the tickets from some days and locations. */
export class ZerithViewpointTicketExport extends record(
  'zerith-viewpoint-ticket-export',
  { saleDateMin: day, saleDateMax: day, locationIds: list<Numeric>() },
  { abstract: true, extends: TicketFileExport },
) {
  addLocationId(id: Numeric): void {
    this.locationIds = [...this.locationIds, id];
  }

  removeLocationId(id: Numeric): void {
    this.locationIds = this.locationIds.filter((chosen) => chosen !== id);
  }
}

export class EstrantZerithViewpointTicketExport extends record(
  'estrant-zerith-viewpoint-ticket-export',
  {},
  { extends: ZerithViewpointTicketExport },
) {
  get downloadFilename() {
    const parts = ['zerith-viewpoint-export', this.saleDateMin, this.saleDateMax, this.locationIds.join('+')];
    return `${joinPresent(parts, '-')}.csv`;
  }
}

export class PellmarZerithViewpointTicketExport extends record(
  'pellmar-zerith-viewpoint-ticket-export',
  {
    templateName: string,
    omitHeaderRow: boolean({ default: false }),
    explicitFilename: string({ clientOnly: true }),
  },
  { extends: ZerithViewpointTicketExport },
) {
  get downloadFilename(): string {
    const template = this.templateName?.replace('qzRAZ', '') ?? '';
    const dates = uniq(compact([this.saleDateMin, this.saleDateMax])).map((date) => date.replaceAll('-', ''));

    return (
      presence(this.explicitFilename) ?? `ovan${template}${this.locationIds.join('+')}_${dates.join('-')}.txt`
    );
  }

  set downloadFilename(name: string) {
    this.explicitFilename = name;
  }
}
