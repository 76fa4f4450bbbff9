/*
 * Decides which settings sections this user, device and configuration get, derives the visible
 * tabs from that, and tracks which tab is active. Data runs one way: the switches, the admin right
 * and the shell's abilities feed `has`, and `has` feeds `tabs`. A choice of tab goes through
 * `selectTab`, which also records the tab as opened and fetches the release notes when that tab
 * needs them.
 */
import { Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import { Gift, type IconNode, MonitorSmartphone, Printer, Store, Users } from 'lucide';

import { ClientConfigService } from '../../core/config/client-config.service';
import { addTexts, type TextKey } from '../../core/i18n/dictionary';
import { printingTexts } from '../../core/i18n/printing-texts';
import { settingsTexts } from '../../core/i18n/settings-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import { appMode } from '../../core/run/run-settings';
import { shellBridge } from '../../core/run/shell-bridge';
import { PermissionsService } from '../../core/session/permissions.service';
import type { ReleaseNotes } from '../../shell/updates/release-notes';
import { ReleaseNotesService } from '../../shell/updates/release-notes.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { BackupFolderComponent } from './database/backup-folder.component';
import { CloudDriveComponent } from './database/cloud-drive.component';
import { DatabaseComponent } from './database/database.component';
import { BusinessDayComponent } from './general/business-day.component';
import { OwnPasswordComponent } from './general/own-password.component';
import { QuickSaleLayoutComponent } from './general/quick-sale-layout.component';
import { StoreInfoComponent } from './general/store-info.component';
import { ConnectionInfoComponent } from './hardware/connection-info.component';
import { KitchenPrinterComponent } from './hardware/kitchen-printer.component';
import { KitchenPrintingComponent } from './hardware/kitchen-printing.component';
import { ScaleBarcodesComponent } from './hardware/scale-barcodes.component';
import { SerialScaleComponent } from './hardware/serial-scale.component';
import { ServerInfoComponent } from './hardware/server-info.component';
import { ReceiptPaperComponent } from './invoice/receipt-paper.component';
import { RoundingComponent } from './invoice/rounding.component';
import { UsersComponent } from './users/users.component';
import { WhatsNewSectionComponent } from './whats-new/whats-new-section.component';

// Runs once, when the module is first imported, so before an instance of the component can exist.
addTexts(settingsTexts, printingTexts);

type Tab = 'general' | 'invoice' | 'hardware' | 'users' | 'whatsNew';

interface TabButton {
  tab: Tab;
  label: TextKey;
  icon: IconNode;
  isShown: boolean;
}

/** What the shop keeps on its server and on this device. Each section reads and saves its own part. */
@Component({
  selector: 'app-settings',
  imports: [
    BackupFolderComponent,
    BusinessDayComponent,
    CloudDriveComponent,
    ConnectionInfoComponent,
    DatabaseComponent,
    IconDirective,
    KitchenPrinterComponent,
    KitchenPrintingComponent,
    OwnPasswordComponent,
    QuickSaleLayoutComponent,
    ReceiptPaperComponent,
    RoundingComponent,
    ScaleBarcodesComponent,
    SerialScaleComponent,
    ServerInfoComponent,
    StoreInfoComponent,
    UsersComponent,
    WhatsNewSectionComponent,
  ],
  templateUrl: './settings.component.html',
  styleUrl: './settings.component.css',
  // One look for all sections.
  encapsulation: ViewEncapsulation.None,
})
export class SettingsComponent {
  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly notes = inject(ReleaseNotesService);

  /**
   * This and the three fields below are plain values read when the component is created. Unlike
   * the switches in `has`, they do not follow a later change.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();
  protected readonly isPosMode = appMode() === 'pos';
  /**
   * Tests only whether the shell offers the function and does not call it. Without a bridge, `?.`
   * gives undefined and `!!` turns that into false.
   */
  private readonly isDesktopShell = !!shellBridge()?.getPrinters;
  private readonly hasSerialPorts = !!shellBridge()?.scaleListPorts;

  /** Which sections there are; a switch that changes meanwhile counts at once. */
  protected readonly has = computed(() => {
    // The method is passed around detached from its object, so it must be bound or it would lose
    // its `this`.
    const on = this.config.isFeatureEnabled.bind(this.config);
    const needsServerInfo = on('posTerminals') || on('mobilePos');
    const kitchen = on('kitchenPrinter');
    const users = this.isAdmin && on('userManagement');
    // `connectionInfo` and `serverInfo` exclude each other through `isPosMode`. `users` and
    // `selfPassword` are exact opposites, so one of them is always there: someone who is no admin
    // gets `selfPassword` even with the switch on. `directScale` implies `scaleBarcodes`, which is
    // why the hardware tab below need not ask for it.
    return {
      connectionInfo: this.isPosMode,
      serverInfo: !this.isPosMode && needsServerInfo,
      scaleBarcodes: on('scaleBarcodes'),
      directScale: on('scaleBarcodes') && this.hasSerialPorts,
      kitchenPrinter: this.isDesktopShell && kitchen,
      kitchenPrinting: this.isAdmin && kitchen,
      users,
      selfPassword: !users,
      cloudDrive: on('googleDriveBackup'),
    };
  });

  protected readonly activeTab = signal<Tab>('general');
  /** What was typed on a tab waits there while others are looked at. */
  protected readonly openedTabs = signal<ReadonlySet<Tab>>(new Set(['general']));
  protected readonly tabs = computed(() => {
    const has = this.has();
    // The order here is the order of the tabs. The hardware tab has no switch of its own: it
    // appears as soon as one of its sections does.
    const tabs: TabButton[] = [
      { tab: 'general', label: 'settingsTabGeneral', icon: Store, isShown: true },
      { tab: 'invoice', label: 'settingsTabInvoice', icon: Printer, isShown: this.isAdmin },
      {
        tab: 'hardware',
        label: 'settingsTabHardware',
        icon: MonitorSmartphone,
        isShown:
          has.connectionInfo ||
          has.serverInfo ||
          has.scaleBarcodes ||
          has.kitchenPrinter ||
          has.kitchenPrinting,
      },
      { tab: 'users', label: 'settingsTabUsers', icon: Users, isShown: has.users },
      { tab: 'whatsNew', label: 'settingsTabWhatsNew', icon: Gift, isShown: true },
    ];
    return tabs.filter(({ isShown }) => isShown);
  });

  /**
   * Undefined until the first reply. A later load does not set it back, so the earlier notes stay
   * until the new ones replace them.
   */
  protected readonly releaseNotes = signal<ReleaseNotes | null | undefined>(undefined);

  protected selectTab(tab: Tab): void {
    this.activeTab.set(tab);
    // A new set is needed because a signal compares by identity: adding to the old one would
    // notify nobody. Opening the same tab twice leaves one entry.
    this.openedTabs.update((opened) => new Set([...opened, tab]));
    // Not awaited, so the tab changes at once and the notes follow.
    if (tab === 'whatsNew') void this.loadReleaseNotes();
  }

  /** Each time: the language may have changed. */
  private async loadReleaseNotes(): Promise<void> {
    this.releaseNotes.set(await this.notes.get(this.texts.getCurrentLanguageValue()));
  }
}
