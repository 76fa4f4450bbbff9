/*
 * Shows the alerts held by NotificationService as a badge count and a list of rows, and takes the
 * user from an alert to the page that deals with it. The component keeps no copy of the alerts:
 * badge, label, rows and footer texts are computed from the service's summary and unreadCount
 * signals, so they follow each change there. Its own state is only whether the panel is open.
 * Permissions decide whether an alert can be opened and which page it leads to.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { Bell, Clock, ClockAlert, type IconNode, TriangleAlert, X } from 'lucide';

import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { NotificationAlert } from '../../../core/records/dashboard';
import { PermissionsService } from '../../../core/session/permissions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import { formatAlertSubtitle, getAlertTypeLabel } from './alert-texts';

/**
 * Looked up by alert type in rows; a type without an entry here gets the plain Clock.
 */
const icons: Partial<Record<string, IconNode>> = {
  OUT_OF_STOCK: TriangleAlert,
  EXPIRED: TriangleAlert,
  CRITICAL: ClockAlert,
  WARNING: ClockAlert,
};

const tones: Partial<Record<string, string>> = { red: 'tone-bad', yellow: 'tone-warn' };

/** What has run out or is about to expire, from any page. */
@Component({
  selector: 'app-notification-bell',
  imports: [IconDirective, OutsideDirective, RouterLink],
  templateUrl: './notification-bell.component.html',
  styleUrl: './notification-bell.component.css',
})
export class NotificationBellComponent {
  protected readonly icons = { bell: Bell, x: X };

  private readonly notifications = inject(NotificationService);
  private readonly permissions = inject(PermissionsService);
  private readonly router = inject(Router);
  protected readonly texts = inject(TranslationService);

  protected readonly open = signal(false);
  protected readonly summary = this.notifications.summary;
  protected readonly unreadCount = this.notifications.unreadCount;
  /**
   * A count of 99 is still shown in full; from 100 on it reads "99+".
   */
  protected readonly badge = computed(() =>
    this.unreadCount() > 99 ? '99+' : String(this.unreadCount()),
  );
  /** What is seen is also read out. */
  protected readonly label = computed(() =>
    [this.texts.instant('notifications'), ...(this.unreadCount() ? [this.badge()] : [])].join(' '),
  );

  /** The summary lists only the most urgent ones. */
  private readonly shownCount = computed(() => this.summary()?.recentAlerts.length ?? 0);
  /**
   * With 12 unread and 5 listed this is true. While the summary is missing, shownCount is 0, so a
   * single unread alert is enough.
   */
  protected readonly hasMore = computed(() => this.unreadCount() > this.shownCount());
  protected readonly showingTop = computed(() =>
    fillText(this.texts.instant('notificationsShowingTop'), {
      shown: this.shownCount(),
      total: this.unreadCount(),
    }),
  );
  protected readonly viewAll = computed(() =>
    this.hasMore()
      ? fillText(this.texts.instant('viewAllAlertsCount'), { total: this.unreadCount() })
      : this.texts.instant('viewOnDashboard'),
  );

  protected readonly canOpenDashboard = computed(() =>
    this.permissions.hasPermission('PAGE_DASHBOARD'),
  );
  private readonly canOpenProducts = computed(() =>
    this.permissions.hasPermission('PAGE_PRODUCTS'),
  );
  /**
   * Either page will do, since navigateToAlert falls back to the dashboard when products are
   * closed to the user.
   */
  protected readonly canOpenAlert = computed(
    () => this.canOpenProducts() || this.canOpenDashboard(),
  );

  protected readonly rows = computed(() =>
    (this.summary()?.recentAlerts ?? []).map((alert) => ({
      alert,
      type: getAlertTypeLabel(alert.type, this.texts),
      subtitle: formatAlertSubtitle(alert, this.texts),
      icon: icons[alert.type] ?? Clock,
      tone: tones[alert.color] ?? 'tone-info',
    })),
  );

  /**
   * Products win when both pages are allowed, and the alert's title becomes the search there.
   * Otherwise the dashboard opens on its "stock" alerts for OUT_OF_STOCK and on "expiry" for every
   * other type. Permission for the dashboard is not checked again here, so canOpenAlert has to
   * hold before the call.
   */
  protected navigateToAlert({ title, type }: NotificationAlert): void {
    this.open.set(false);
    void (this.canOpenProducts()
      ? this.router.navigate(['/products'], { queryParams: { search: title } })
      : this.router.navigate(['/dashboard'], {
          queryParams: { alerts: type === 'OUT_OF_STOCK' ? 'stock' : 'expiry' },
        }));
  }
}
