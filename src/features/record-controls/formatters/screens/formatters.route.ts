import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { FORMATTER_TYPES } from '@records/ticket-exports/organization-formatter';

export class FormattersScreen extends Screen {
  @queryParam({ replace: true }) accessor selectedFormatterType: string = FORMATTER_TYPES[0].type;

  get formatterType() {
    return (FORMATTER_TYPES.find(({ type }) => type === this.selectedFormatterType) ?? FORMATTER_TYPES[0])
      .type;
  }
}

export class FormattersRoute extends Route {
  override screen = this.screenState(FormattersScreen);
}
