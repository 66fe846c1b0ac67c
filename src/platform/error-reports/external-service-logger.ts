import { Service } from '@core/services/service';
import { ErrorReports } from './error-reports';

/** Counts the calls to outside services, because each call costs money. */
export class ExternalServiceLogger extends Service {
  log(serviceName: string, target: string, data?: unknown): void {
    this.use(ErrorReports).info(`EXTERNAL SERVICE: ${serviceName} to ${target}`, data);
  }
}
