package com.talinkora.selfupdate

import android.content.Intent
import android.net.Uri
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The other end of `platform/installer.ts`. */
class InstallerModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("TalinkoraInstaller")
    AsyncFunction("open") { contentUri: String ->
      val installer = Intent(Intent.ACTION_INSTALL_PACKAGE)
        .setDataAndType(Uri.parse(contentUri), "application/vnd.android.package-archive")
        .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
      appContext.throwingActivity.startActivity(installer)
    }
  }
}
