import type { FeatureName } from '../../core/config/client-config';
import type { TextKey } from '../../core/i18n/dictionary';

/** What a route says about itself to its guards and its page. */
export interface RouteData {
  /** Any one of them admits the user. */
  permission?: string | readonly string[];
  /** The switch that must be on in this installation. */
  feature?: FeatureName;
  /** What the supervisor PIN is asked for. */
  pinTitleKey?: TextKey;
  /** Narrows the products page to services or to goods. */
  productKind?: 'service' | 'goods';
  titleKey?: TextKey;
  subtitleKey?: TextKey;
}
